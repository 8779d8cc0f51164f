using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>In the content editor's preview staff move the things of a game and so change its record.</summary>
public static class StaffDrag
{
    private const float FrameMargin = 4;

    /// <param name="place">Takes the new place when the thing is let go.</param>
    public static T MovedByStaff<T>(this T node, Vector2store place, Action changed)
        where T : Node
    {
        var grip = Vector2.Zero;
        node.Add(
            new PlateNode("calm-frame") { Anchors = Anchors.FillWithMargin(-FrameMargin), CatchesPointer = false }
        );
        node.DragsAtOnce = true;
        node.DragBegan += e => grip = node.WorldPlace - e.Place;
        node.Dragged += e => node.WorldPlace = e.Place + grip;
        node.DragEnded += _ =>
        {
            (place.X, place.Y) = (node.Place.X, node.Place.Y);
            changed();
        };
        return node;
    }
}
