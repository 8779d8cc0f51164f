using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>The room's arithmetic of cells, beside that of rays.</summary>
public static class RoomCells
{
    extension(RoomUtility)
    {
        /// <summary>One quarter turn of a cell about a pivot.</summary>
        public static void Rotate(ref int x, ref int z, int pivotX, int pivotZ, bool clockwise)
        {
            var (dx, dz) = (x - pivotX, z - pivotZ);
            (x, z) = clockwise ? (pivotX + dz, pivotZ - dx) : (pivotX - dz, pivotZ + dx);
        }

        /// <summary>
        /// As many quarter turns as the facings lie apart, yet against the sense in which a thing turns between them: the
        /// rule for walls is made for this one.
        /// </summary>
        public static void Rotate(
            ref int x,
            ref int z,
            int pivotX,
            int pivotZ,
            RoomDirection currentFacing,
            RoomDirection newFacing
        )
        {
            for (var turns = Math.Abs(newFacing - currentFacing); turns > 0; turns--)
                RoomUtility.Rotate(ref x, ref z, pivotX, pivotZ, clockwise: currentFacing > newFacing);
        }

        /// <summary>The nearest multiple; halfway, the upper one.</summary>
        public static float RoundNear(float v, float round)
        {
            var lower = MathF.Floor(v / round) * round;
            var upper = MathF.Ceiling(v / round) * round;
            return Math.Abs(v - lower) < Math.Abs(v - upper) ? lower : upper;
        }

        /// <summary>They share a flag.</summary>
        public static bool Contains(RoomBlockFlags lhs, RoomBlockFlags rhs) => (lhs & rhs) != 0;
    }
}
