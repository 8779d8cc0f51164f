using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>What the child sees of the room between its pets on the left and the shop on the right.</summary>
public static class RoomSight
{
    /// <summary>Of the picture's width: as far as the pets' panel reaches.</summary>
    private const float Side = 0.185f;

    /// <summary>Of the picture's height.</summary>
    private const float Edge = 0.04f;

    extension(WorldCamera camera)
    {
        /// <summary>In pixels of the window.</summary>
        public Rectangle FreeSight()
        {
            var sight = camera.Window;
            sight.Inflate(-sight.Width * Side, -sight.Height * Edge);
            return sight;
        }
    }
}
