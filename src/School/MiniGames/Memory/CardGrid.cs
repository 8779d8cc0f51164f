using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>How large the cards are and how many stand side by side, so that all pairs fill the table.</summary>
public readonly record struct CardGrid(float Cell, int Columns, Padding Padding)
{
    /// <param name="table">Its width and height.</param>
    /// <param name="pictures">At least one.</param>
    public static CardGrid For(Vector2 table, Vector2 indent, float gap, int pictures)
    {
        var (width, height) = (table.X - 2 * indent.X, table.Y - 1.5f * indent.Y);
        var (along, across) = (Math.Max(width, height), Math.Min(width, height));
        var cards = 2 * pictures;

        var guess = (int)MathF.Ceiling(MathF.Sqrt(cards / (along / across)));
        var lines = Math.Min(cards / guess, guess);
        var inLine = (cards + lines - 1) / lines;
        var cell = Math.Min(along / inLine, across / lines) - gap + gap / lines;
        if (gap * (inLine - 1) + cell * inLine > along)
            cell = along / inLine - gap + gap / inLine;

        var side = (int)indent.X;
        return new(cell, width >= height ? inLine : lines, new(side, (int)indent.Y, side, (int)(indent.Y * 0.5f)));
    }
}
