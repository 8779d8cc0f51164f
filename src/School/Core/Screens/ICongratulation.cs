namespace Zorvishek.School.Core;

/// <summary>The screen at the end of a game: what was won, and where to go from here.</summary>
public interface ICongratulation
{
    /// <summary>Set at every start of the game's task.</summary>
    void SetPlayMode(GamePlayMode mode);
    void SetGameCompleted(bool completedBefore);

    /// <param name="waitTime">Seconds until the screen covers the game.</param>
    void Show(bool gameWin, int waitTime);
}
