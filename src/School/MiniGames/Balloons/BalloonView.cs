using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>Flies up, swinging from side to side, and begins again below when it has left the top.</summary>
public sealed class BalloonView : PictureNode
{
    private const float BlownTime = 0.45f;
    private const float AnswerAfter = 0.4f;
    private static readonly UI_Effects[] s_pops = [.. Enumerable.Range(0, 10).Select(i => UI_Effects.General_12_0 + i)];

    private readonly IChannelUI_Effects _effects;
    private readonly Func<float> _lowest;
    private readonly float _rise;
    private readonly float _sideways;
    private readonly float _swing;
    private int _direction;

    /// <param name="lowest">The height of the lowest balloon.</param>
    public BalloonView(
        Balloon balloon,
        Balloons game,
        Picture picture,
        IChannelUI_Effects effects,
        Func<float> lowest,
        Random random
    )
        : base(new Sprite(picture))
    {
        Balloon = balloon;
        _effects = effects;
        _lowest = lowest;
        var width = balloon.size * Balloons.ballonStandartSize;
        Size = new(width, width * picture.Height / picture.Width);
        Tint = balloon.color;
        AlphaHit = 0.1f;
        Place = new(balloon.horizontalStartPosition, balloon.verticalStartPosition);
        _direction = random.Next(10) < 6 ? -1 : 1;
        _rise = game.verticalSpeed;
        _sideways = game.horizontalSpeed * (1 + random.NextSingle() / 4);
        _swing = game.horizontalShift;
        if (!string.IsNullOrEmpty(balloon.content))
            Add(new TextNode(balloon.content) { CatchesPointer = false, Place = new(0, Size.Y * 0.16f) });
        // the press, not the click: it flies on under a slow finger
        PointerDown += _ => Blow();
    }

    public event Action<Balloon>? Blown;

    public Balloon Balloon { get; }
    public bool IsBlown { get; private set; }

    protected override void OnPhysicsStep()
    {
        if (IsBlown)
            return;

        // a row may be longer than the field is wide, and the field may narrow, yet every balloon must be in reach
        var field = Parent!.Size;
        var (left, right) = (Size.X / 2, Math.Max(Size.X / 2, field.X - Size.X / 2));
        var middle = Math.Clamp(Balloon.horizontalStartPosition, left, right);
        var (from, to) = (Math.Max(left, middle - _swing), Math.Min(right, middle + _swing));
        if (Place.X < from || Place.X > to)
            _direction = Place.X < from ? 1 : -1;
        Place = new(Math.Clamp(Place.X, left, right) + _sideways * _direction, Place.Y + _rise);
        if (Place.Y - Size.Y / 2 > field.Y)
            Place = Place with { Y = _lowest() is < 0 and var lowest ? lowest - 270 : -200 };
    }

    private async void Blow()
    {
        if (IsBlown)
            return;

        IsBlown = true;
        CatchesPointer = false;
        Tint = Color.Transparent;
        DestroyChildren();
        Add(new IconNode("pop") { Size = new(Size.X * 1.3f) }).PopIn(0.12f).Unawaited();
        _effects.PlayRandom(s_pops);
        DestroyAfter(BlownTime);
        Blown?.Invoke(Balloon);
        if (await Wait(AnswerAfter))
            _effects.Play(Balloon.right ? UI_Effects.General_7_0 : UI_Effects.General_7_1);
    }
}
