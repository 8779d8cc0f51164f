using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Frames;
using Color = Microsoft.Xna.Framework.Color;
using Rectangle = Microsoft.Xna.Framework.Rectangle;
using Vector2 = Microsoft.Xna.Framework.Vector2;
using Vector3 = Microsoft.Xna.Framework.Vector3;
using Vector4 = Microsoft.Xna.Framework.Vector4;

namespace Zorvishek.Engine.Stage;

/// <summary>Draws for a node, in the node's own units.</summary>
public sealed class StagePainter
{
    private readonly QuadBatch _batch;
    private State _now;

    internal StagePainter(QuadBatch batch) => _batch = batch;

    internal record struct State(Matrix3x2 ToTarget, float Opacity, Rectangle Clip);

    public GraphicsDevice Device => _batch.Device;

    /// <summary>Draws a texture, or a part of it, over an area.</summary>
    /// <param name="part">In shares of the texture, its upper left corner first: (0, 0, 1, 1) is all of it.</param>
    public void Draw(
        Texture2D texture,
        Area area,
        Color tint,
        Vector4? part = null,
        Material? material = null,
        bool smooth = true
    )
    {
        var (left, top, right, bottom) = part is { } p ? (p.X, p.Y, p.Z, p.W) : (0, 0, 1, 1);
        Quad(
            texture,
            new(area.Left, area.Top),
            new(area.Right, area.Top),
            new(area.Left, area.Bottom),
            new(area.Right, area.Bottom),
            tint,
            (left, top, right, bottom),
            material,
            smooth
        );
    }

    public void Quad(
        Texture2D texture,
        Vector2 upperLeft,
        Vector2 upperRight,
        Vector2 lowerLeft,
        Vector2 lowerRight,
        Color tint,
        (float Left, float Top, float Right, float Bottom) part,
        Material? material = null,
        bool smooth = true
    )
    {
        var m = _now.ToTarget;
        var (a, b, c, d) = (m.Apply(upperLeft), m.Apply(upperRight), m.Apply(lowerLeft), m.Apply(lowerRight));
        if (IsOutside(a, b, c, d))
            return;

        var colour = Premultiplied(tint);
        var quad = _batch.Add(texture, material, smooth, _now.Clip);
        quad[0] = new(new Vector3(a, 0), colour, new(part.Left, part.Top));
        quad[1] = new(new Vector3(b, 0), colour, new(part.Right, part.Top));
        quad[2] = new(new Vector3(c, 0), colour, new(part.Left, part.Bottom));
        quad[3] = new(new Vector3(d, 0), colour, new(part.Right, part.Bottom));
    }

    /// <summary>The nearest point that lies on a whole pixel: letters between two pixels would blur.</summary>
    public Vector2 OnPixel(Vector2 point)
    {
        var exact = _now.ToTarget.Apply(point);
        return _now.ToTarget.Inverse().Apply(Vector2.Round(exact));
    }

    internal void Begin(Matrix3x2 toTarget, float opacity, Rectangle clip)
    {
        _now = new State(toTarget, opacity, clip);
        _batch.Begin();
    }

    internal void End() => _batch.Flush();

    internal State Enter(in Matrix3x2 local, float opacity, Area? clip)
    {
        var kept = _now;
        _now.ToTarget = local * _now.ToTarget;
        _now.Opacity *= opacity;
        if (clip is { } area)
            _now.Clip = Rectangle.Intersect(_now.Clip, PixelsOf(area));
        return kept;
    }

    internal void Leave(State kept) => _now = kept;

    private Rectangle PixelsOf(Area area)
    {
        var a = _now.ToTarget.Apply(new(area.Left, area.Bottom));
        var b = _now.ToTarget.Apply(new(area.Right, area.Top));
        var (from, to) = (Vector2.Min(a, b), Vector2.Max(a, b));
        var (left, top) = ((int)MathF.Round(from.X), (int)MathF.Round(from.Y));
        return new Rectangle(left, top, (int)MathF.Round(to.X) - left, (int)MathF.Round(to.Y) - top);
    }

    private bool IsOutside(Vector2 a, Vector2 b, Vector2 c, Vector2 d)
    {
        var from = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var to = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return to.X <= _now.Clip.Left
            || to.Y <= _now.Clip.Top
            || from.X >= _now.Clip.Right
            || from.Y >= _now.Clip.Bottom;
    }

    private Color Premultiplied(Color tint)
    {
        if (tint.A == byte.MaxValue && _now.Opacity >= 1)
            return tint;

        var alpha = tint.A / 255f * Math.Min(1, _now.Opacity);
        return new Color(
            (byte)(tint.R * alpha + 0.5f),
            (byte)(tint.G * alpha + 0.5f),
            (byte)(tint.B * alpha + 0.5f),
            (byte)(255 * alpha + 0.5f)
        );
    }
}
