using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>What a game lays before the child.</summary>
/// <param name="MaskTexture">The picture with the outlines. The canvas gets its size.</param>
/// <param name="BackgroundColor">Of the empty canvas; the rubber brings it back.</param>
/// <param name="MaskColor">Of the outlines.</param>
/// <param name="CanDrawUnderMask">Else paint stops at the outlines, and at the points below.</param>
/// <param name="CantDrawPoints">More pixels on which nobody can paint, as [x, y] from below.</param>
public sealed record DrawingSheet(
    Pixels MaskTexture,
    Color BackgroundColor,
    Color MaskColor,
    bool CanDrawUnderMask = false,
    bool[,]? CantDrawPoints = null
)
{
    public bool TakesPaint(int x, int y) =>
        CanDrawUnderMask || (MaskTexture[x, y].A == 0 && CantDrawPoints?[x, y] != true);
}

/// <summary>The child's drawing, as the rules of a game see it.</summary>
public interface IDrawController
{
    /// <summary>A finger was lifted.</summary>
    event Action? OnDraw;

    /// <summary>Begins an empty drawing. Tool and colour stay.</summary>
    void Initialize(DrawingSheet sheet);
    void SetTool(DrawTools tool);
    void SetColor(Color color, bool isRainbowColor = false);

    /// <summary>The finger is on the sheet.</summary>
    bool IsDrawing { get; }

    /// <summary>Ends when nothing that the child has done is still on its way to the sheet.</summary>
    Task Settle();

    /// <summary>All that is painted now. It never changes again.</summary>
    Pixels GetColors();

    /// <summary>The same for a judge, while the child paints on.</summary>
    Pixels HandIn();

    /// <summary>Lays a new sheet under the child's hand. What it has painted since it handed the old one in moves along.</summary>
    /// <param name="remains">What else is left of the old one.</param>
    void ChangeSheet(Pixels? remains);

    /// <summary>Paints a field as it should be.</summary>
    void FillField(Field field);
}
