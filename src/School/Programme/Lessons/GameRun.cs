namespace Zorvishek.School.Programme;

/// <summary>What is known of a game only while it is played. The next run begins with a new one.</summary>
internal sealed class GameRun
{
    public bool IsStandalone { get; init; }
    public bool IsAdmin { get; init; }
    public bool IsTest { get; set; }
    public GameRunStage Stage { get; set; }
    public bool WereEffectsMuted { get; set; }

    /// <summary>The end screen begins another one in the same scene.</summary>
    public GameRound Round { get; set; } = new();
}

internal enum GameRunStage
{
    /// <summary>Nobody plays.</summary>
    Over,
    Loading,
    Playing,

    /// <summary>Left, but its scene still shows the pictures.</summary>
    Leaving,
}

/// <summary>From the first attempt to the result.</summary>
internal sealed class GameRound
{
    public int Attempts { get; set; }

    /// <summary>Wrong answers whose attempt has not begun anew, and the last answer.</summary>
    public int Reactions { get; set; }
    public GameResult? Result { get; set; }
}

internal sealed class GameResult(bool isWin)
{
    public bool IsWin { get; } = isWin;

    /// <summary>Set when the game is left before the result was told.</summary>
    public Action<bool>? Listeners { get; set; }
    public bool IsTold { get; set; }
}
