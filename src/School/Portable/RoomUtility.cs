/*
 * Answers whether a ray meets a box, a plane or a triangle, and at what distance, and offers an
 * assertion that throws. The box test keeps a stretch of the ray, at first from zero to the given
 * distance, and lets Narrow cut it down axis by axis until it is empty or the entry point is
 * known. The plane and triangle tests solve for the distance directly. Nothing is kept between
 * calls.
 */
using System.Diagnostics.CodeAnalysis;
using Microsoft.Xna.Framework;

namespace Zorvishek.School.Portable;

/// <summary>What the room and its things ask of rays. Distances are in lengths of the ray's direction.</summary>
public static class RoomUtility
{
    /// <summary>A ray that meets a plane at less than this is taken for parallel to it.</summary>
    private const float Parallel = 0.0001f;

    /// <summary>
    /// The attribute tells the compiler that the condition holds after the call, so its null checks
    /// can rely on it.
    /// </summary>
    public static void HardAssert([DoesNotReturnIf(false)] bool condition, string message)
    {
        if (!condition)
            throw new InvalidOperationException(message);
    }

    public static bool RayAABB(Ray ray, float distance, Vector3 aabbAt, Vector3 aabb) =>
        RayAABB(ray, distance, aabbAt, aabb, out _, out _);

    /// <param name="aabb">Half the box's size.</param>
    /// <param name="outHit">Where the ray enters; its own origin when it starts inside.</param>
    public static bool RayAABB(
        Ray ray,
        float distance,
        Vector3 aabbCenter,
        Vector3 aabb,
        out Vector3 outHit,
        out float outDistance
    )
    {
        (outHit, outDistance) = (Vector3.Zero, 0);
        // For example, from x = -5 along +1 to a box at 0 with half size 1 and a distance of 10,
        // the stretch shrinks from 0..10 to 4..6, and the hit lies at 4. From inside, enter stays
        // 0.
        var (enter, leave) = (0f, distance);
        if (
            !Narrow(ray.Position.X, ray.Direction.X, aabbCenter.X, aabb.X, ref enter, ref leave)
            || !Narrow(ray.Position.Y, ray.Direction.Y, aabbCenter.Y, aabb.Y, ref enter, ref leave)
            || !Narrow(ray.Position.Z, ray.Direction.Z, aabbCenter.Z, aabb.Z, ref enter, ref leave)
        )
            return false;

        (outHit, outDistance) = (ray.Position + ray.Direction * enter, enter);
        return true;
    }

    public static bool RayPlane(
        Vector3 normal,
        Vector3 plane,
        Vector3 rayOrigin,
        Vector3 rayDirection,
        out float result
    )
    {
        result = 0;
        var slope = Vector3.Dot(normal, rayDirection);
        // Written as a negation so that a slope of NaN is refused too; the check of the distance
        // below does the same.
        if (!(MathF.Abs(slope) > Parallel))
            return false;

        // There is no upper limit here, so a caller with a longest distance must compare the
        // result itself.
        var distance = Vector3.Dot(normal, plane - rayOrigin) / slope;
        if (!(distance >= 0))
            return false;
        result = distance;
        return true;
    }

    /// <summary>From both sides.</summary>
    public static bool RayTriangle(Ray ray, float distance, Vector3 a0, Vector3 b0, Vector3 c0, out float outDistance)
    {
        outDistance = 0;
        var (toB, toC) = (b0 - a0, c0 - a0);
        var across = Vector3.Cross(ray.Direction, toC);
        var determinant = Vector3.Dot(toB, across);
        if (determinant is > -Parallel and < Parallel)
            return false;

        var fromA = ray.Position - a0;
        // alongB and alongC are the shares of the two edges that lead from a0 to the hit. It is
        // inside when neither is negative and their sum is at most 1.
        var alongB = Vector3.Dot(fromA, across) / determinant;
        if (alongB is < 0 or > 1)
            return false;

        var up = Vector3.Cross(fromA, toB);
        var alongC = Vector3.Dot(ray.Direction, up) / determinant;
        if (alongC < 0 || alongB + alongC > 1)
            return false;

        var hit = Vector3.Dot(toC, up) / determinant;
        // A ray that starts on the triangle doesn't hit it.
        if (!(hit > 0.0001f))
            return false;
        // The distance is set even when the hit lies too far and the answer is false.
        outDistance = hit;
        return hit < distance;
    }

    private static bool Narrow(
        float origin,
        float direction,
        float centre,
        float half,
        ref float enter,
        ref float leave
    )
    {
        // A ray that doesn't move along this axis can't be divided by its direction; it stays
        // between the two sides or never gets there, and the stretch is left as it was.
        if (direction == 0)
            return origin >= centre - half && origin <= centre + half;

        // With a negative direction the far side is met first, so Min and Max put the two
        // crossings in order. A stretch of a single point still counts as a hit.
        var (one, other) = ((centre - half - origin) / direction, (centre + half - origin) / direction);
        enter = MathF.Max(enter, MathF.Min(one, other));
        leave = MathF.Min(leave, MathF.Max(one, other));
        return enter <= leave;
    }
}
