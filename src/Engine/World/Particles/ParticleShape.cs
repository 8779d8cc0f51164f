/*
 * Draws a random start for one particle from the settings of a shape. Choose lets the helper for
 * the shape give a raw place and direction around the origin, mixes in the random amounts, and
 * then scales, turns and moves the result. All randomness comes from the chance function, which
 * has to give numbers from 0 to 1; the order of its calls decides the outcome, so the same numbers
 * give the same particle. The direction returned has length 1, or is zero.
 */
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>Where in an emitter a particle begins, and where to it flies. Shapes made of meshes or pictures are a point.</summary>
internal static class ParticleShape
{
    public static (Vector3 Place, Vector3 Direction) Choose(in ShapeModule shape, Func<float> chance)
    {
        var (place, direction) = shape.ShapeType switch
        {
            ShapeType.Sphere or ShapeType.SphereShell => Ball(shape, OnSphere(chance), chance),
            ShapeType.Hemisphere or ShapeType.HemisphereShell => Ball(shape, Upwards(OnSphere(chance)), chance),
            ShapeType.Cone or ShapeType.ConeShell or ShapeType.ConeVolume or ShapeType.ConeVolumeShell => Cone(
                shape,
                chance
            ),
            ShapeType.Box or ShapeType.BoxShell or ShapeType.BoxEdge => (InBox(shape, chance), Vector3.UnitZ),
            ShapeType.Circle or ShapeType.CircleEdge => Disc(shape, chance),
            ShapeType.Donut => Ring(shape, chance),
            ShapeType.SingleSidedEdge => (new Vector3((chance() * 2 - 1) * shape.Radius, 0, 0), Vector3.UnitY),
            ShapeType.Rectangle => (new Vector3(chance() - 0.5f, chance() - 0.5f, 0), Vector3.UnitZ),
            _ => (Vector3.Zero, Vector3.UnitZ),
        };

        direction = Vector3.Lerp(direction, OnSphere(chance), Math.Clamp(shape.RandomDirectionAmount, 0, 1));
        // A place in the very middle has no way outwards, and normalizing it would give no
        // numbers.
        if (place != Vector3.Zero)
            direction = Vector3.Lerp(
                direction,
                Vector3.Normalize(place),
                Math.Clamp(shape.SphericalDirectionAmount, 0, 1)
            );
        // Comes after the direction is settled, so this scatter moves the start without bending
        // the flight.
        place += OnSphere(chance) * chance() * shape.RandomPositionAmount;

        var turn = Matrix.CreateFromYawPitchRoll(
            MathHelper.ToRadians(shape.Rotation.Y),
            MathHelper.ToRadians(shape.Rotation.X),
            MathHelper.ToRadians(shape.Rotation.Z)
        );
        direction = Vector3.TransformNormal(direction, turn);
        // Scale, turn, then move: (0.5, 0, 0) with scale (2, 1, 1), 90 degrees about z and
        // position (0, 0, 3) ends at (0, 1, 3). Mixed directions can cancel out, hence the test
        // for zero.
        return (
            Vector3.TransformNormal(place * shape.Scale, turn) + shape.Position,
            direction == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(direction)
        );
    }

    private static (Vector3, Vector3) Ball(in ShapeModule shape, Vector3 direction, Func<float> chance)
    {
        var isShell = shape.ShapeType is ShapeType.SphereShell or ShapeType.HemisphereShell;
        // The cube root makes up for volume growing with the cube of the radius: at full thickness
        // a chance of 0.125 gives half the radius, which holds an eighth of the ball.
        return (direction * (isShell ? shape.Radius : Radius(shape, chance, MathF.Cbrt)), direction);
    }

    /// <summary>It opens along z.</summary>
    private static (Vector3, Vector3) Cone(in ShapeModule shape, Func<float> chance)
    {
        var isShell = shape.ShapeType is ShapeType.ConeShell or ShapeType.ConeVolumeShell;
        var radius = isShell ? shape.Radius : Radius(shape, chance, MathF.Sqrt);
        var around = Around(shape, chance);
        // Stops at 89 degrees because the tangent grows without bound towards 90.
        var open = MathF.Tan(MathHelper.ToRadians(Math.Clamp(shape.Angle, 0, 89)));
        // The middle flies straight and the rim at the full angle; at 45 degrees, halfway out
        // leans about 27. Without a radius chance sets the lean, so a point still fills the cone.
        var outwards = shape.Radius > 0 ? radius / shape.Radius : chance();
        var direction = Vector3.Normalize(around * open * outwards + Vector3.UnitZ);
        var place = around * radius;
        // Moved along its own flight, so it stays within the cone.
        if (shape.ShapeType is ShapeType.ConeVolume or ShapeType.ConeVolumeShell)
            place += direction * shape.Length * chance();
        return (place, direction);
    }

    private static Vector3 InBox(in ShapeModule shape, Func<float> chance)
    {
        var place = new Vector3(chance(), chance(), chance()) - new Vector3(0.5f);
        if (shape.ShapeType == ShapeType.Box)
            return place;
        // out to a side, for edges to two
        var axis = (int)(chance() * 3);
        place = Push(place, axis);
        // The second axis always differs from the first, so two coordinates end at a half and the
        // place lies on an edge.
        return shape.ShapeType == ShapeType.BoxEdge ? Push(place, (axis + 1) % 3) : place;

        // Keeps the side it was on: 0.2 goes to 0.5, and -0.1 to -0.5.
        static Vector3 Push(Vector3 place, int axis) =>
            axis switch
            {
                0 => place with { X = MathF.CopySign(0.5f, place.X) },
                1 => place with { Y = MathF.CopySign(0.5f, place.Y) },
                _ => place with { Z = MathF.CopySign(0.5f, place.Z) },
            };
    }

    private static (Vector3, Vector3) Disc(in ShapeModule shape, Func<float> chance)
    {
        var around = Around(shape, chance);
        var isEdge = shape.ShapeType == ShapeType.CircleEdge;
        // The square root does for area what the cube root does for a ball: a chance of 0.25 gives
        // half the radius.
        return (around * (isEdge ? shape.Radius : Radius(shape, chance, MathF.Sqrt)), around);
    }

    private static (Vector3, Vector3) Ring(in ShapeModule shape, Func<float> chance)
    {
        var around = Around(shape, chance);
        // A second angle, around the tube. With Radius 3 and DonutRadius 1 the places lie 2 to 4
        // from the axis.
        var (sin, cos) = MathF.SinCos(chance() * MathF.Tau);
        var direction = around * cos + Vector3.UnitZ * sin;
        return (around * shape.Radius + direction * shape.DonutRadius, direction);
    }

    private static Vector3 Around(in ShapeModule shape, Func<float> chance)
    {
        var (sin, cos) = MathF.SinCos(chance() * MathHelper.ToRadians(shape.Arc > 0 ? shape.Arc : 360));
        return new Vector3(cos, sin, 0);
    }

    /// <summary>Evenly over the space between the inner and the outer edge.</summary>
    private static float Radius(in ShapeModule shape, Func<float> chance, Func<float, float> evenly)
    {
        var inner = 1 - Math.Clamp(shape.RadiusThickness, 0, 1);
        return shape.Radius * float.Lerp(inner, 1, evenly(chance()));
    }

    private static Vector3 OnSphere(Func<float> chance)
    {
        // Equal slices of height cover equal areas of a sphere, so an even z spreads evenly, where
        // an even angle would crowd the poles.
        var z = chance() * 2 - 1;
        var (sin, cos) = MathF.SinCos(chance() * MathF.Tau);
        var radius = MathF.Sqrt(1 - z * z);
        return new Vector3(radius * cos, radius * sin, z);
    }

    /// <summary>
    /// Mirrors the lower half instead of drawing again, which keeps the spread even.
    /// </summary>
    private static Vector3 Upwards(Vector3 direction) => direction with { Z = MathF.Abs(direction.Z) };
}
