using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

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

    /// <summary>A road has to reach both edges of the window, so a wide window shows everything larger.</summary>
    public float Enlarged => Size.X / _picture.Size.X;

    public LandNode? OnTheLeft { get; set; }
    public LandNode? OnTheRight { get; set; }

    protected override void Draw(StagePainter painter)
    {
        // beyond the picture's edges sky and ground go on in their last colours
        var seen = Size.Y / Enlarged / _picture.Size.Y;
        painter.Draw(_picture.Texture, Area, Color.White, Part(0, 1));

        if (Place.X > 0 && OnTheLeft is { Active: true } left)
            DrawLight(left, Area.Left, 1, 1);
        if (Place.X < 0 && OnTheRight is { Active: true } right)
            DrawLight(right, Area.Right, -1, 0);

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

        Vector4 Part(float from, float to) => new(from, 0.5f - seen / 2, to, 0.5f + seen / 2);
    }
}
