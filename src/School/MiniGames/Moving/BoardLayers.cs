using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// What lies over what on a board of pictures: boxes, what lies in them, their fronts, and what the child holds. All have
/// their middle in the middle of the screen, as the places in the records are counted.
/// </summary>
public sealed record BoardLayers(Node Boxes, Node Items, Node Fronts, Node InHand)
{
    public static BoardLayers On(GameFrame frame)
    {
        // the field begins below the header
        var canvas = frame.Field.Add(
            new Node { Name = "GameCanvas", Anchors = Anchors.At(new(0.5f), new(0, GameFrame.HeaderHeight / 2)) }
        );
        return new(Add("Boxes"), Add("Items"), Add("BoxesFront"), Add("ItemInMove"));

        Node Add(string name) => canvas.Add(new Node { Name = name });
    }

    public void ScaleTo(Vector2 scale) => Boxes.Scale = Items.Scale = Fronts.Scale = InHand.Scale = scale;
}
