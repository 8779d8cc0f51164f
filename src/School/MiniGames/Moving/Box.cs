using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>A box on the board. What lies in it is seen between its back and its front.</summary>
public sealed class Box : Node, IBox
{
    /// <summary>Records keep no empty place: a tiny picture stands for none.</summary>
    private const int LeastFront = 9;

    private readonly BoardLayers _layers;
    private readonly PictureNode? _front;

    /// <param name="back">Without one the box is not seen, yet it can be touched.</param>
    public Box(int boxId, Picture? back, Picture? front, BoardLayers layers)
    {
        BoxId = boxId;
        Name = $"Box {boxId}";
        _layers = layers;
        Back = Add(new PictureNode(TextureUtils.Convert2Sprite(back)) { Anchors = Anchors.Fill });
        if (front is { Width: >= LeastFront })
            _front = Add(new PictureNode(new Sprite(front)) { Anchors = Anchors.Fill, CatchesPointer = false });
    }

    public int BoxId { get; }

    /// <summary>What takes the drops.</summary>
    public PictureNode Back { get; }

    /// <summary>Where each picture of the board would lie in this box, counted from its middle. The others lie there.</summary>
    public List<Vector2storeRoot> InBoxPlaces { get; } = [];

    public Vector2 TakePlace(int itemId)
    {
        var middle = _layers.Items.ToLocal(WorldPlace);
        return itemId < InBoxPlaces.Count ? middle + InBoxPlaces[itemId] : middle;
    }

    /// <summary>Lays the front over what lies in the box. To be called whenever the box has got its place.</summary>
    public void SetFrontPlace()
    {
        if (_front is null)
            return;

        _front.Anchors = null;
        _front.Size = Size;
        _layers.Fronts.Add(_front).WorldPlace = WorldPlace;
    }

    public bool Covers(Vector2 worldPlace) => Area.Contains(ToLocal(worldPlace));

    protected override void OnDestroyed() => _front?.Destroy();
}
