using Microsoft.Xna.Framework;

namespace Zorvishek.Models;

/// <summary>From the right-handed space of files into the room's, whose x runs the other way.</summary>
internal static class Mirror
{
    public static Vector3 Position(System.Numerics.Vector3 place) => new(-place.X, place.Y, place.Z);

    public static Quaternion Rotation(System.Numerics.Quaternion turn) => new(turn.X, -turn.Y, -turn.Z, turn.W);

    public static Matrix Matrix(System.Numerics.Matrix4x4 matrix)
    {
        var turn = Microsoft.Xna.Framework.Matrix.CreateScale(-1, 1, 1);
        return turn * matrix * turn;
    }
}
