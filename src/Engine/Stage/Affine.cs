using System.Numerics;
using Vector2 = Microsoft.Xna.Framework.Vector2;

namespace Zorvishek.Engine.Stage;

internal static class Affine
{
    /// <summary>Scaled first, then turned anticlockwise by degrees, then moved.</summary>
    public static Matrix3x2 Of(Vector2 place, Vector2 scale, float degrees)
    {
        if (degrees == 0)
            return new Matrix3x2(scale.X, 0, 0, scale.Y, place.X, place.Y);

        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
        return new Matrix3x2(scale.X * cos, scale.X * sin, -scale.Y * sin, scale.Y * cos, place.X, place.Y);
    }

    public static Vector2 Apply(this in Matrix3x2 m, Vector2 point) =>
        new(point.X * m.M11 + point.Y * m.M21 + m.M31, point.X * m.M12 + point.Y * m.M22 + m.M32);

    /// <summary>A thing scaled to nothing has no inverse: everything then lies at its centre.</summary>
    public static Matrix3x2 Inverse(this in Matrix3x2 m) =>
        Matrix3x2.Invert(m, out var inverse) ? inverse : new Matrix3x2(0, 0, 0, 0, 0, 0);
}
