using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.MiniGames;

/// <summary>Lays pieces of a jigsaw beside its board in rows, as far apart as the room allows, their tabs included.</summary>
public static class PieceRows
{
    private const float MostGap = 60;

    /// <param name="sizes">Of the pieces, tabs included.</param>
    /// <returns>The middle of each.</returns>
    public static IEnumerable<Vector2> In(Area room, IReadOnlyList<Vector2> sizes)
    {
        if (sizes.Count == 0)
            yield break;

        var rows = Enumerable
            .Range(1, sizes.Count)
            .Select(inRow => sizes.Chunk(inRow).ToList())
            .MaxBy(rows => Math.Min(GapBetween(rows, room), rows.Min(row => GapIn(row, room))))!;
        var gap = GapBetween(rows, room);
        var top = room.Centre.Y + (rows.Sum(HeightOf) + gap * (rows.Count - 1)) / 2;
        foreach (var row in rows)
        {
            var aside = GapIn(row, room);
            var left = room.Centre.X - (WidthOf(row) + aside * (row.Length - 1)) / 2;
            foreach (var piece in row)
            {
                yield return new(left + piece.X / 2, top - HeightOf(row) / 2);
                left += piece.X + aside;
            }
            top -= HeightOf(row) + gap;
        }
    }

    /// <summary>Less than none where they don't fit.</summary>
    private static float GapBetween(List<Vector2[]> rows, Area room) =>
        Math.Min(MostGap, (room.Height - rows.Sum(HeightOf)) / (rows.Count + 1));

    private static float GapIn(Vector2[] row, Area room) =>
        Math.Min(MostGap, (room.Width - WidthOf(row)) / (row.Length + 1));

    private static float HeightOf(Vector2[] row) => row.Max(piece => piece.Y);

    private static float WidthOf(Vector2[] row) => row.Sum(piece => piece.X);
}
