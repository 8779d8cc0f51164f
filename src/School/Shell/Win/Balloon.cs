using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.Shell;

/// <summary>Rises swaying. A finger pops it; after a while it bursts by itself.</summary>
internal sealed class Balloon : IconNode
{
    private const float LifeTime = 10;
    private const float BurstSeconds = 0.3f;

    private readonly Random _random;
    private readonly float _speed;
    private readonly float _horizontalSpeed;
    private readonly float _minHorizontalPosition;
    private readonly float _maxHorizontalPosition;
    private float _moveX;
    private float _lifeTime;

    /// <param name="horizontalShift">How far it sways to each side.</param>
    /// <param name="speed">Upwards, in units a physics step, as the sideways speed.</param>
    public Balloon(
        string picture,
        Vector2 place,
        float speed,
        float horizontalSpeed,
        float horizontalShift,
        Random random
    )
        : base(picture)
    {
        _random = random;
        Place = place;
        _speed = speed;
        _horizontalSpeed = horizontalSpeed;
        _minHorizontalPosition = place.X - horizontalShift;
        _maxHorizontalPosition = place.X + horizontalShift;
        _moveX = random.Next(2) == 0 ? horizontalSpeed : -horizontalSpeed;
        PointerDown += _ => Tap();
    }

    /// <summary>True when the child popped it.</summary>
    public event Action<Balloon, bool>? OnExploded;

    /// <summary>It has come up to the middle of the screen.</summary>
    public event Action<Balloon>? CameToTheMiddle;

    public bool Frozen { get; set; }
    public bool IsBlowed { get; private set; }

    public void Explode()
    {
        if (IsBlowed)
            return;

        IsBlowed = true;
        OnExploded?.Invoke(this, false);
        Parent?.Add(new Explosion { Place = Place, Rotation = _random.Next(359) }).DestroyAfter(BurstSeconds);
        Destroy();
    }

    protected override void OnPhysicsStep()
    {
        if (WorldPlace.Y >= 0 && CameToTheMiddle is { } came)
        {
            CameToTheMiddle = null;
            came(this);
        }
        if (Frozen || IsBlowed)
            return;

        _lifeTime += FrameTimes.FixedStep; // not while it waits for a child that learns to pop it
        if (Place.X > _maxHorizontalPosition)
            _moveX = -_horizontalSpeed;
        else if (Place.X < _minHorizontalPosition)
            _moveX = _horizontalSpeed;
        Place += new Vector2(_moveX, _speed);
        if (_lifeTime > LifeTime)
            Explode();
    }

    private void Tap()
    {
        if (IsBlowed)
            return;
        var onExploded = OnExploded;
        Explode();
        onExploded?.Invoke(this, true);
    }

    /// <summary>Stars that fly apart.</summary>
    private sealed class Explosion : Node
    {
        private const int Stars = 7;
        private const float Reach = 150;

        public Explosion()
        {
            CatchesPointer = false;
            for (var i = 0; i < Stars; i++)
                Add(new IconNode("star-full") { Rotation = 360f * i / Stars });
        }

        protected override void OnStarted() =>
            _ = Animate(
                BurstSeconds,
                t =>
                {
                    Opacity = 1 - t * t;
                    foreach (var star in Children)
                    {
                        var angle = MathHelper.ToRadians(star.Rotation);
                        star.Place = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Reach * Ease.Out(t);
                        star.Scale = new Vector2(0.7f - 0.3f * t);
                    }
                }
            );
    }
}
