using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>A part of the figure. Near its place it jumps into it.</summary>
public sealed class Element : LoosePicture, IElement
{
    private static readonly Vector2 s_sizeWithoutPicture = new(200, 200);

    private const float LooseHeight = 12;

    private readonly BuildConstruct _game;
    private readonly Element? _parent;
    private readonly Vector2 _target;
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
        _target = game.SnapToBack || parent is null ? Place : Place - (Vector2)game.TargetPlaces[parent.Id];
    }

    public int Id { get; }

    public bool InTarget => _inSnapping || (_parent is null && !_game.SnapToBack);

    public static Vector2 SizeOf(BuildConstruct game, int id) =>
        (game.Elements[id]?.Texture is { } picture ? new Vector2(picture.Width, picture.Height) : s_sizeWithoutPicture)
        * game.ElementScale
        / 100;

    /// <summary>Lets the child drag it.</summary>
    public void Free()
    {
        DragsAtOnce = true;
        DragBegan += e =>
        {
            _grip = WorldPlace - e.Place;
            if (!_inSnapping)
                ToFront();
            this.Press();
        };
        Dragged += e =>
        {
            WorldPlace = e.Place + _grip;
            CheckSnapping();
        };
        DragEnded += _ =>
        {
            this.Release();
            if (!_inSnapping)
                return;
            this.Cheer();
            _game.OnElementPlaced();
        };
    }

    public bool CheckSnapping()
    {
        _inSnapping = false;
        Height = LooseHeight;
        if (_parent is null && !_game.SnapToBack)
            return false;

        var goal = _game.SnapToBack ? _target : _parent!.Place + _target;
        if (Vector2.DistanceSquared(Place, goal) >= _game.SnappingRange * _game.SnappingRange)
            return false;
        Place = goal;
        Height = 0;
        return _inSnapping = true;
    }

    public void ChangeOrder(IElement? previous)
    {
        ToBack();
        if (previous is Element other)
            Order = other.Order + (_game.SublingUp(this, other) ? 1 : 0);
    }
}
