using Microsoft.Xna.Framework;

namespace Zorvishek.School.Drawing;

/// <summary>What a finger does to the canvas. Places are shares of it.</summary>
public abstract class DrawTool
{
    public virtual void Draw(Vector2 position, Color color) { }

    public virtual void DrawLine(Vector2 startPosition, Vector2 endPosition, Color color) { }

    public virtual void DrawLineRainbow(Vector2 startPosition, Vector2 endPosition) { }
}
