using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>One game of a lesson, as the rest of the program sees it.</summary>
public interface IMiniGame : ILoader
{
    string Title { get; set; }
    string Description { get; set; }
    ColorData? DescriptionColorData { get; set; }
    TextureData? PreviewTexture { get; set; }
    TextureData? BackgroundTexture { get; set; }
    SoundData? SoundHint { get; set; }
    TextureData? ExampleImage { get; set; }
    string? ExampleVideoLink { get; set; }
    int CongratulationsPause { get; set; }
    bool showExample { get; set; }

    /// <summary>Answers are only marked, and a button has them judged.</summary>
    bool showReady { get; set; }
    int TicketsToAchieve { get; set; }

    /// <summary>Wrong answers in this run.</summary>
    int AttemptsCount { get; set; }

    /// <summary>Once for each result, after the narrator has fallen silent. Carries whether the game was won.</summary>
    event Action<bool>? Ended;

    /// <summary>The task starts anew.</summary>
    event Action? OnReset;
    event Action? Exiting;

    GameType GameType { get; }
    bool IsBlank { get; }
    MiniGameStatus CompletionStatus { get; set; }
    bool IsLocked { get; set; }
    bool IsStandaloneRun { get; }
    string GameCodeID { get; set; }

    /// <summary>Opens the game's scene over the others.</summary>
    /// <returns>Whether it plays.</returns>
    Task<bool> Run(bool isStandalone, bool isAdmin, bool isTest);
    void Submit(bool isWin);

    /// <summary>Judges the child's answer.</summary>
    void CheckGameOver();
    void Reset();
    void ResetUI();
    void Exit();
    void UnSubscribeEvents();

    /// <summary>Plays the sound that this kind of game has for an action.</summary>
    void SoundAction(int actionId);
    void SetTest(bool flag);
    bool IsPlaying();

    /// <summary>The win at hand earns tickets.</summary>
    bool AddTicketsForGameWin { get; set; }

    /// <summary>Ids of the pictures and sounds that the game needs.</summary>
    List<int> GameDataIds { get; set; }
    MiniGameStatistic? Statistic { get; set; }
    void SetTextures(IReadOnlyList<TextureData> pictures);
    void SetBackgroundTexture(TextureData? picture);
}
