/*
 * Shows one swatch of a palette, with an outline that is switched on for the chosen one. It only
 * plays the press and release effects itself; choosing is left to whoever sets IsOn.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>A colour of the palette.</summary>
public sealed class ColorSelectView : Node
{
    private readonly IconNode _outlineOn;

    /// <param name="color">Without one it is the rainbow.</param>
    public ColorSelectView(Color? color)
    {
        Color = color;
        // Red 255, green 128, blue 0 gives "#FF8000"; alpha is left out.
        Name = color is { } plain ? $"#{plain.R:X2}{plain.G:X2}{plain.B:X2}" : "rainbow";
        var dot = Add(
            new IconNode(color is null ? "swatch-rainbow" : "swatch") { Tint = color ?? new Color(255, 255, 255) }
        );
        Add(new IconNode("swatch-rim"));
        _outlineOn = Add(new IconNode("swatch-rim-on") { Active = false });
        Size = dot.Size;
        PointerDown += _ => this.Press();
        PointerUp += _ => this.Release();
    }

    public Color? Color { get; }

    public bool IsOn
    {
        // The outline itself holds the state, so the two can't disagree.
        get => _outlineOn.Active;
        set => _outlineOn.Active = value;
    }
}
