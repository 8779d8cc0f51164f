using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Balloons fly by. The child pops the right ones; a wrong one costs one of three lives.</summary>
[StoredAs("MiniGames.Balloons.Balloons")]
public sealed class Balloons : MiniGame
{
    public const float ballonStandartSize = 50;
    private const int Lives = 3;

    private Attempt _attempt = new();

    public Balloons()
        : this(-1) { }

    public Balloons(int id)
        : base(id) { }

    /// <summary>Those of <see cref="balloons"/> that are to be popped: the same objects.</summary>
    public List<Balloon> rightBalloons = [];
    public List<Balloon> balloons = [];

    /// <summary>Units in a fixed step.</summary>
    public float verticalSpeed = 3;

    /// <inheritdoc cref="verticalSpeed"/>
    public float horizontalSpeed = 2;

    /// <summary>How far a balloon swings to each side, and how far from each other they begin.</summary>
    public float horizontalShift = 150;

    /// <summary>The picture of each balloon.</summary>
    public List<TextureData?>? textureBalloons = [];

    /// <summary>A slower balloon would never come, and a quicker one could not be hit.</summary>
    public static Bounds RiseBounds => new(0.5f, 10);
    public static Bounds SidewaysBounds => new(0, 10);
    public static Bounds ShiftBounds => new(0, 300);
    public static Bounds SizeBounds => new(2, 16);

    public override GameType GameType => GameType.Game14;

    public override bool IsComplete => HaveRightBalloon() && AllPopped;

    public override bool CantRun => FlyingRight == 0;

    public event Action? looseLife;

    public void AddBalloon(Balloon balloon)
    {
        balloons.Add(balloon);
        if (balloon.right)
            rightBalloons.Add(balloon);
    }

    public void RemoveBalloon(Balloon balloon)
    {
        balloons.Remove(balloon);
        rightBalloons.Remove(balloon);
    }

    public void RemoveAllBalloon()
    {
        balloons.Clear();
        rightBalloons.Clear();
    }

    /// <summary>Without one the game can't be won, and the editor does not store it.</summary>
    public bool HaveRightBalloon() => rightBalloons.Count > 0;

    public override void FitNumbers()
    {
        base.FitNumbers();
        verticalSpeed = RiseBounds.Fit(verticalSpeed);
        horizontalSpeed = SidewaysBounds.Fit(horizontalSpeed);
        horizontalShift = ShiftBounds.Fit(horizontalShift);
        foreach (var balloon in balloons)
            balloon.size = SizeBounds.Fit(balloon.size);
    }

    public override void Reset()
    {
        Logger.Log($"<color=Blue>[{Title}]Override Reset() INVOKED</color>");
        _attempt = new();
    }

    /// <summary>The child has popped a balloon.</summary>
    public void Click(Balloon balloon)
    {
        if (_attempt.Lives <= 0)
            return;

        if (balloon.right)
        {
            _attempt.Popped++;
        }
        else
        {
            _attempt.Lives--;
            looseLife?.Invoke();
            if (_attempt.Lives <= 0)
                GameOver(false);
        }
        if (HaveRightBalloon() && AllPopped)
            GameOver(true);
    }

    /// <summary>What the check button asks.</summary>
    public override void CheckGameOver() => GameOver(_attempt.Lives > 0 && AllPopped);

    /// <summary>Pictures and colours go where records are kept.</summary>
    public void SetTextureDataForSave()
    {
        textureBalloons = [.. balloons.Select(balloon => balloon.texture)];
        balloons.ForEach(balloon => balloon.ConvertColor());
    }

    public void LoadFromTextureDataForLoad()
    {
        foreach (var (balloon, picture) in balloons.Zip(textureBalloons ??= []))
        {
            balloon.texture = picture;
            balloon.RestoreColor();
        }
    }

    public override Task<bool> Run(bool isStandalone, bool isAdmin, bool isTest)
    {
        if (!IsRunning)
            LoadFromTextureDataForLoad();
        return base.Run(isStandalone, isAdmin, isTest);
    }

    public override void Exit()
    {
        if (IsPlaying())
            SetTextureDataForSave();
        base.Exit();
    }

    public override object Clone()
    {
        var copy = (Balloons)base.Clone();
        copy._attempt = new();
        copy.looseLife = null;
        copy.balloons = balloons.ConvertAll(balloon => balloon.Clone());
        copy.rightBalloons = [.. copy.balloons.Where(balloon => balloon.right)];
        copy.textureBalloons = textureBalloons?.ConvertAll(picture => (TextureData?)picture?.Clone());
        return copy;
    }

    private bool AllPopped => _attempt.Popped >= FlyingRight;

    /// <summary>A balloon whose picture is missing or damaged does not fly, so nobody can pop it.</summary>
    private int FlyingRight => rightBalloons.Count(balloon => balloon.texture?.Texture is not null);

    private sealed class Attempt
    {
        public int Popped { get; set; }
        public int Lives { get; set; } = Balloons.Lives;
    }
}
