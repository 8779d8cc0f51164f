using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>A part of the figure. Near its place it jumps into it.</summary>
public sealed class Element : LoosePicture, IElement
{
    private static readonly Vector2 s_sizeWithoutPicture = new(200, 200);

    private const float LooseHeight = 12;
    private const float GlideTime = 0.35f;

    private readonly BuildConstruct _game;
    private readonly Element? _parent;
    private Vector2 _grip;
    private bool _inSnapping;

    /// <param name="parent">The part before this one.</param>
    public Element(int id, BuildConstruct game, Element? parent)
        : base(TextureUtils.Convert2Sprite(game.Elements[id]?.Texture))
    {
        Id = id;
        Name = $"Element {id}";
        _game = game;
        _parent = parent;
        AlphaHit = 0.5f;
        Size = SizeOf(game, id);
        Place = game.TargetPlaces[id];
        Target = game.SnapToBack || parent is null ? Place : Place - (Vector2)game.TargetPlaces[parent.Id];
    }

    /// <summary>The child has let go of it, and not in its place.</summary>
    public event Action? Dropped;

    public int Id { get; }

    /// <summary>Its place in the figure; in a figure that may lie anywhere, counted from the part before.</summary>
    public Vector2 Target { get; private set; }

    /// <summary>Where it lies at first, and comes back to from where nobody could take it.</summary>
    public Vector2 Start { get; set; }
    public bool IsHeld { get; private set; }

    public bool InTarget => _inSnapping || (_parent is null && !_game.SnapToBack);

    /// <summary>It lies loose on the ground.</summary>
    public bool IsLoose => !_inSnapping && !IsHeld;

    public static Vector2 SizeOf(BuildConstruct game, int id) =>
        (game.Elements[id]?.Texture is { } picture ? picture.NaturalSize.ToVector2() : s_sizeWithoutPicture)
        * game.ElementScale
        / 100;

    /// <summary>Lets the child drag it.</summary>
    public void Free()
    {
        DragsAtOnce = true;
        DragBegan += e =>
        {
            IsHeld = true;
            _grip = WorldPlace - e.Place;
            if (!_inSnapping)
                ToFront();
            this.Press();
        };
        Dragged += e =>
        {
            WorldPlace = e.Place + _grip;
            if (!CheckSnapping() && Parent!.Children[^1] != this)
                ToFront(); // it has left its place, and the parts that lay over it there
        };
        DragEnded += _ =>
        {
            IsHeld = false;
            this.Release();
            if (!_inSnapping)
            {
                Dropped?.Invoke();
                return;
            }
            this.Cheer();
            _game.OnElementPlaced();
        };
    }

    /// <summary>Nobody takes it on its way.</summary>
    public async void GlideTo(Vector2 place)
    {
        CatchesPointer = false;
        if (await this.MoveTo(place, GlideTime))
            CatchesPointer = true;
    }

    public bool CheckSnapping()
    {
        _inSnapping = false;
        Height = LooseHeight;
        if ((_parent is null && !_game.SnapToBack) || !CatchesPointer)
            return false; // or it glides past its place

        TakeNearerPlace();
        var goal = _game.SnapToBack ? Target : _parent!.Place + Target;
        if (Vector2.DistanceSquared(Place, goal) >= _game.SnappingRange * _game.SnappingRange)
            return false;
        Place = goal;
        Height = 0;
        return _inSnapping = true;
    }

    /// <summary>Two wheels of a car: nobody can tell equal parts apart, so each fits into any of their free places.</summary>
    private void TakeNearerPlace()
    {
        if (!_game.SnapToBack || _game.Elements[Id] is not { IsBlank: false, ID: var picture })
            return;
        foreach (var other in _game.ElementList.OfType<Element>())
        {
            if (
                !other._inSnapping
                && _game.Elements[other.Id]?.ID == picture
                && Vector2.DistanceSquared(Place, other.Target) < Vector2.DistanceSquared(Place, Target)
            )
                (Target, other.Target) = (other.Target, Target);
        }
    }

    public void ChangeOrder(IElement? previous)
    {
        ToBack();
        if (previous is Element other)
            Order = _game.SublingUp(this, other) ? other.Order : other.Order - 1;
    }
}
