using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI.Styles;

namespace Zorvishek.Engine.Forms;

public sealed class LetterStyle : LabelStyle
{
    /// <summary>A thick edge, for white letters on colour.</summary>
    public Color? Rim { get; init; }
}

public sealed class PressStyle : ButtonStyle
{
    public required LetterStyle Letters { get; init; }

    /// <summary>How far the face goes down under the finger.</summary>
    public int Depth { get; init; }

    /// <summary>A round button keeps its shape at any size.</summary>
    public bool Round { get; init; }
}
