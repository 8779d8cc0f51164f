using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>Pencil, felt pen and brush differ by their prints.</summary>
public class Brush(CanvasTexture canvas, Picture? brushTexture) : DrawTool
{
    private const float StepSize = 0.2f;

    /// <summary>A line as long as this share of the canvas runs through all colours.</summary>
    private const float Rainbow = 0.3f;

    private float _hue;

    public override void Draw(Vector2 position, Color color)
    {
        _hue = 0;
        canvas.Draw(position, brushTexture, brushSize: 1, color);
    }

    public override void DrawLine(Vector2 startPosition, Vector2 endPosition, Color color) =>
        canvas.DrawSmooth(startPosition, endPosition, brushTexture, brushSize: 1, color, StepSize);

    /// <summary>The colours go on from piece to piece: a finger's way comes in pieces far shorter than the brush.</summary>
    public override void DrawLineRainbow(Vector2 startPosition, Vector2 endPosition)
    {
        var next = _hue + Vector2.Distance(startPosition, endPosition) / Rainbow;
        canvas.DrawSmooth(
            startPosition,
            endPosition,
            brushTexture,
            brushSize: 1,
            hsvFrom: new(_hue, 1, 1, 1),
            hsvTo: new(next, 1, 1, 1),
            StepSize
        );
        _hue = next % 1;
    }
}

/// <summary>Paints as if nobody had painted there.</summary>
public sealed class Eraser(CanvasTexture canvas, Picture? brushTexture, Color backgroundColor)
    : Brush(canvas, brushTexture)
{
    public override void Draw(Vector2 position, Color color) => base.Draw(position, backgroundColor);

    public override void DrawLine(Vector2 startPosition, Vector2 endPosition, Color color) =>
        base.DrawLine(startPosition, endPosition, backgroundColor);

    public override void DrawLineRainbow(Vector2 startPosition, Vector2 endPosition) =>
        base.DrawLine(startPosition, endPosition, backgroundColor);
}
