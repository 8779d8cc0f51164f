using Microsoft.Xna.Framework;
using Zorvishek.Engine;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// The land of one week. While the road slides, its colours run into those of the neighbour: a meadow turns into a
/// forest, and no edge is seen.
/// </summary>
public sealed class LandNode(string picture) : Node
{
    private const int Steps = 24;
    private const float Blend = 300;

    /// <summary>At rest nothing of a neighbour is seen: its light comes and goes within this way.</summary>
    private const float Dawn = 160;

    private readonly ThemePicture _picture = Theme.Current.Picture(picture);

    public LandNode? OnTheLeft { get; set; }
    public LandNode? OnTheRight { get; set; }

    protected override void Draw(StagePainter painter)
    {
        // covers the page, whatever its shape
        var scale = Math.Max(Size.X / _picture.Size.X, Size.Y / _picture.Size.Y);
        var seen = Size / scale / _picture.Size.ToVector2();
        painter.Draw(_picture.Texture, Area, Color.White, Part(0.5f - seen.X / 2, 0.5f + seen.X / 2));

        if (Place.X > 0 && OnTheLeft is { Active: true } left)
            DrawLight(left, Area.Left, 1, 0.5f + seen.X / 2);
        if (Place.X < 0 && OnTheRight is { Active: true } right)
            DrawLight(right, Area.Right, -1, 0.5f - seen.X / 2);

        // the colours at the neighbour's edge, half of each at the seam and less and less inwards
        void DrawLight(LandNode neighbour, float seam, int inwards, float edge)
        {
            const float width = Blend / Steps;
            var moved = MathF.Abs(Place.X);
            var light = 0.5f * Math.Min(1, Math.Min(moved, Size.X - moved) / Dawn);
            for (var i = 0; i < Steps; i++)
            {
                var x = seam + inwards * width * i;
                var strip = new Area(Math.Min(x, x + inwards * width), Area.Bottom, width, Size.Y);
                var share = 1 - (i + 0.5f) / Steps;
                var tint = new Color(Color.White, light * share * share);
                painter.Draw(neighbour._picture.Texture, strip, tint, Part(edge, edge));
            }
        }

        Vector4 Part(float from, float to) => new(from, 0.5f - seen.Y / 2, to, 0.5f + seen.Y / 2);
    }
}
