using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>The field through which the balloons fly, and the lives as hearts.</summary>
public sealed class BalloonsGameView : MiniGameView
{
    private const int Lives = 3;
    private const float HeartSize = 84;

    private readonly Balloons _balloons;
    private readonly IChannelUI_Effects _effects;
    private readonly Random _random;
    private readonly Node _field;
    private readonly IconNode[] _hearts;
    private int _lifeCount;

    public BalloonsGameView(Balloons game, GameScreen screen, IChannelUI_Effects effects, Random random)
        : base(game, screen)
    {
        _balloons = game;
        _effects = effects;
        _random = random;
        _field = Frame.Field.Add(
            new Node
            {
                Name = "Slots",
                Anchors = Anchors.Fill,
                Pivot = Vector2.Zero,
            }
        );
        _hearts =
        [
            .. Enumerable
                .Range(0, Lives)
                .Select(i =>
                    Frame.Field.Add(
                        new IconNode("heart-full")
                        {
                            Size = new(HeartSize),
                            Anchors = Anchors.At(new(0, 1), new(80 + i * 100, -70)),
                            CatchesPointer = false,
                        }
                    )
                ),
        ];
        game.looseLife += LoseLife;
    }

    public override void Dispose()
    {
        base.Dispose();
        _balloons.looseLife -= LoseLife;
    }

    protected override void StartGame()
    {
        RefreshUI();
        Frame.Stage.LayOut();
        _field.DestroyChildren();
        ShowLives(Lives);
        var flying = _balloons.balloons.Where(balloon => balloon.texture?.Texture is not null).ToList();
        BalloonRows.Place(
            flying,
            _field.Size.X,
            _balloons.horizontalShift,
            balloon => balloon.texture!.Texture!.Height,
            _random
        );
        foreach (var balloon in flying)
        {
            var view = new BalloonView(balloon, _balloons, balloon.texture!.Texture!, _effects, Lowest, _random);
            view.Blown += _balloons.Click;
            _field.Add(view);
        }
    }

    private float Lowest() => _field.Children.Min(balloon => balloon.Place.Y);

    private void LoseLife()
    {
        ShowLives(_lifeCount - 1);
        if (_lifeCount >= 0)
            _hearts[_lifeCount].Sway();
    }

    private void ShowLives(int count)
    {
        _lifeCount = count;
        foreach (var (index, heart) in _hearts.Index())
            heart.Show(index < count ? "heart-full" : "heart-lost");
    }
}
