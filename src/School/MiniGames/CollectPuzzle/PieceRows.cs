using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.MiniGames;

/// <summary>Lays pieces of a jigsaw beside its board in rows, so that none covers another, its tabs included.</summary>
public static class PieceRows
{
    private const float Gap = 16;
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
            .MinBy(rows => Overhang(rows, room))!;
        var height = rows.Sum(HeightOf);
        var gap = Math.Min(MostGap, (room.Height - height) / (rows.Count + 1));
        var top = room.Centre.Y + (height + gap * (rows.Count - 1)) / 2;
        foreach (var row in rows)
        {
            var width = row.Sum(piece => piece.X);
            var aside = Math.Min(MostGap, (room.Width - width) / (row.Length + 1));
            var left = room.Centre.X - (width + aside * (row.Length - 1)) / 2;
            foreach (var piece in row)
            {
                yield return new(left + piece.X / 2, top - HeightOf(row) / 2);
                left += piece.X + aside;
            }
            top -= HeightOf(row) + gap;
        }
    }

    /// <summary>How much more than the room they take, as a share of it.</summary>
    private static float Overhang(List<Vector2[]> rows, Area room)
    {
        var width = rows.Max(row => row.Sum(piece => piece.X + Gap));
        var height = rows.Sum(row => HeightOf(row) + Gap);
        return Math.Max(0, Math.Max(width / room.Width, height / room.Height) - 1);
    }

    private static float HeightOf(Vector2[] row) => row.Max(piece => piece.Y);
}
