using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>In the content editor's preview staff move the things of a game and so change its record.</summary>
public static class StaffDrag
{
    private const float FrameMargin = 4;

    /// <summary>Where every child's screen ends, counted from its middle as places are.</summary>
    private const float LowerEdge = -540;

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
            var y = Math.Max(LowerEdge + half, Math.Min(Places.Upright.Most - half, node.Place.Y));
            node.Place = new(Places.Across.Fit(node.Place.X), Places.Upright.Fit(y));
        };
        node.DragEnded += _ =>
        {
            (place.X, place.Y) = (node.Place.X, node.Place.Y);
            changed();
        };
        return node;
    }
}
