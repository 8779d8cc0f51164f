namespace Zorvishek.School.Core;

/// <summary>The child's results: on the server at once, or kept on the device until there is a network.</summary>
public interface IProgressManagerService
{
    Task StoreWatchedVideo(ILesson lesson);
    Task StoreCompletedTest(ILesson test);
    bool IsTestCompleted(int lessonId);
    Task StoreCompletedLesson(ILesson lesson);

    /// <summary>Runs <paramref name="afterProgressStored"/> with the win flag whatever becomes of the result.</summary>
    void StoreCompletedGame(
        ILesson lesson,
        int gameIndex,
        bool isWin,
        string description,
        Action<bool>? afterProgressStored,
        MiniGameStatus oldStatus
    );

    /// <summary>
    /// Tickets from balloons: the child's as soon as these pop, whatever becomes of the program. The end screen shows them
    /// later.
    /// </summary>
    void AddBalloonTickets(IChild child, int count);

    /// <summary>Tickets from a game or from balloons have flown to the counter: the child's total shows them.</summary>
    void GiveTickets(IChild child, int count);

    /// <summary>By how much the child's shown total is ahead of the server's.</summary>
    int GetUnsentTickets(IChild child);

    /// <summary>Notes the child's total, for a start after the program was killed.</summary>
    void KeepTickets(IChild child);

    /// <summary>Gives a child of the saved account the total that it had last.</summary>
    void RestoreTickets(IChild child);

    /// <summary>Shows the child the server's total, and what that lacks. Never fails.</summary>
    Task RefreshTickets(IChild child);

    /// <summary>Moves a game to the front of those played last.</summary>
    void UpdateGamePosition(int gameID);

    /// <summary>Brings device and server in line each time a course loads. Never fails.</summary>
    Task SynchronizeCourse(ICourse course);

    /// <summary>
    /// The child's courses are being asked for. They will tell all that the server has by now, also what the child has done
    /// on another device since.
    /// </summary>
    void ForgetNews(IChild child);

    /// <summary>Lessons that have just come from the server lack what it doesn't know yet.</summary>
    void ShowUnsent(ICourse course);

    Task DownloadVideoProgressData();
    Task DownloadGamesProgressData();
}
