using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>In the content editor's preview staff move the things of a game and so change its record.</summary>
public static class StaffDrag
{
    private const float FrameMargin = 4;

    /// <summary>Half of what every child's screen shows, from the middle in which places are counted.</summary>
    private static readonly Vector2 s_room = new(959, 540);

    /// <param name="place">Takes the new place when the thing is let go.</param>
    /// <param name="isWhole">All of it stays between the header and the lower edge; otherwise its middle stays in sight.</param>
    public static T MovedByStaff<T>(this T node, Vector2store place, Action changed, bool isWhole = false)
        where T : Node
    {
        var grip = Vector2.Zero;
        node.Add(
            new PlateNode("calm-frame") { Anchors = Anchors.FillWithMargin(-FrameMargin), CatchesPointer = false }
        );
        node.DragsAtOnce = true;
        node.DragBegan += e => grip = node.WorldPlace - e.Place;
        node.Dragged += e =>
        {
            node.WorldPlace = e.Place + grip;
            var half = isWhole ? node.Size.Y / 2 : 0;
            var (low, high) = (half - s_room.Y, s_room.Y - GameFrame.HeaderHeight - half);
            node.Place = new(
                Math.Clamp(node.Place.X, -s_room.X, s_room.X),
                Math.Max(low, Math.Min(high, node.Place.Y))
            );
        };
        node.DragEnded += _ =>
        {
            (place.X, place.Y) = (node.Place.X, node.Place.Y);
            changed();
        };
        return node;
    }
}
