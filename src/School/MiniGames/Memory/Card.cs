using Microsoft.Xna.Framework;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>What the cards of one deal look like from behind, and what lies under their pictures.</summary>
/// <param name="Own">The game brought a back of its own: it also frames the pictures and gives them its shape.</param>
public sealed record CardLook(Sprite Back, Sprite? Front, Picture? Own);

/// <summary>A card that turns over like a real one.</summary>
public sealed class Card : Node, ICard
{
    private const float TurnTime = 0.24f;
    private const float Inset = 0.12f;

    private readonly Node _back;
    private readonly Node _front;
    private readonly Node _badge;

    public Card(Sprite? picture, CardLook look)
    {
        Picture = picture;
        _back = Add(new PictureNode(look.Back) { Anchors = Anchors.Fill });
        _front = Add(new PictureNode(look.Front ?? look.Back) { Anchors = Anchors.Fill, Active = false });
        if (look.Own is { } own)
            _front.Add(new PictureNode(picture) { Anchors = Anchors.Fill, Material = Material.MaskedBy(own) });
        else if (picture is not null)
            _front
                .Add(new Node { Anchors = Grown(-Inset) })
                .Add(
                    new PictureNode(picture)
                    {
                        Aspect = Aspect.FitsParent,
                        Ratio = picture.Picture.Width / (float)picture.Picture.Height,
                    }
                );
        _badge = _front.Add(new IconNode("badge-done") { Anchors = Anchors.At(new(0.93f, 0.95f)), Active = false });
        PointerDown += _ => this.Press();
        PointerUp += _ => this.Release();
    }

    /// <summary>The light around an open card. It lies below all cards, or it would colour those beside it.</summary>
    public Node Glow { get; } =
        new IconNode("glow")
        {
            Anchors = Grown(0.35f),
            Opacity = 0,
            CatchesPointer = false,
        };

    public Sprite? Picture { get; }
    public bool IsOpen { get; private set; }

    public Task<bool> Open()
    {
        IsOpen = true;
        _ = Glow.FadeTo(1, TurnTime);
        return Turn(_back, _front);
    }

    public Task<bool> Close()
    {
        IsOpen = false;
        return Turn(_front, _back);
    }

    public Task<bool> Differ(float seconds)
    {
        _ = Glow.FadeTo(0, TurnTime);
        this.Sway();
        return Wait(seconds);
    }

    public void Keep()
    {
        _ = Glow.FadeTo(0, TurnTime);
        _badge.Active = true;
        _badge.PopIn();
        this.Cheer();
    }

    private static Anchors Grown(float share) => new(new(-share), new(1 + share));

    /// <summary>The side that is seen narrows to an edge, and the other one widens from it.</summary>
    private Task<bool> Turn(Node from, Node to) =>
        Animate(
            TurnTime,
            t =>
            {
                var isOver = t >= 0.5f;
                from.Active = !isOver;
                to.Active = isOver;
                var lift = 1 + 0.08f * MathF.Sin(t * MathF.PI);
                var seen = isOver ? to : from;
                seen.Scale = new Vector2(Math.Max(0.02f, MathF.Abs(MathF.Cos(t * MathF.PI))), 1) * lift;
            },
            what: _front
        );
}
