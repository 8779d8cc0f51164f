using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

public static class Boxes
{
    /// <summary>The upright box around a box that was moved, turned or resized.</summary>
    public static BoundingBox Moved(this BoundingBox box, Matrix by)
    {
        var middle = Vector3.Transform((box.Min + box.Max) / 2, by);
        var half = (box.Max - box.Min) / 2;
        var reach = new Vector3(
            MathF.Abs(by.M11) * half.X + MathF.Abs(by.M21) * half.Y + MathF.Abs(by.M31) * half.Z,
            MathF.Abs(by.M12) * half.X + MathF.Abs(by.M22) * half.Y + MathF.Abs(by.M32) * half.Z,
            MathF.Abs(by.M13) * half.X + MathF.Abs(by.M23) * half.Y + MathF.Abs(by.M33) * half.Z
        );
        return new BoundingBox(middle - reach, middle + reach);
    }
}
