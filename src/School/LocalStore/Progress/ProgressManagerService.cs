/*
 * Records videos, tests, lessons and games for the child and course that are current at the call,
 * and keeps memory, the file, the server and the course's own lists in step. Store writes a
 * record, sends it, and then marks it sent, leaves it to the uploader or rolls it back.
 * SynchronizeCourse shows the kept results on a loaded course and uploads the rest; the two
 * download methods add records that the server knows and the device lacks. Current yields the
 * place to write to, and where it is null nothing is recorded.
 */
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Keeps what the current child does. Every result is first written to the device and then sent: a cut connection or a
/// killed program costs nothing, the next course load with a network brings the rest up.
/// </summary>
public sealed partial class ProgressManagerService(
    ApiService api,
    ICurrentCoreGetter<IUser> userHolder,
    ProgressFile file,
    UnsentTickets unsentTickets,
    ProgressUploader uploader,
    IContentLoader content,
    IPopUp popUp,
    CrashReports crashReports,
    TimeProvider time
) : IProgressManagerService
{
    public Task StoreWatchedVideo(ILesson lesson)
    {
        Logger.Log("<color=blue><b>[ProgressManagerService]</b> Storing watched video local. </color>");
        return Store(
            course => course.WatchedVideos,
            new WatchedVideoData(lesson, synchronized: false),
            async child => await api.StoreCompletedVideo(lesson.InWeekIndex, lesson.WeekNum, child, lesson.ID),
            course => course.CompletedVideos
        );
    }

    public Task StoreCompletedTest(ILesson test)
    {
        Logger.Log("<color=blue><b>[ProgressManagerService]</b> Storing completed test local </color>");
        // Held in a variable because the request reads its numbers from the same record that goes
        // into the file.
        var result = new CompletedTestData(test, synchronized: false);
        return Store(
            course => course.CompletedTests,
            result,
            async child =>
                await api.StoreCompletedTest(
                    result.Percent,
                    result.NumOfTasks,
                    result.NumOfCorrect,
                    test.InWeekIndex,
                    child,
                    test.ID
                ),
            course => course.CompletedTests
        );
    }

    public Task StoreCompletedLesson(ILesson lesson)
    {
        // Records are keyed by the lesson's id, so lessons with id 0 would all overwrite one
        // entry.
        if (lesson.ID == 0)
            return Task.CompletedTask;

        Logger.Log(
            "<color=blue><b>[ProgressManagerService]</b> Storing completed lesson local as synchronized = False </color>"
        );
        return Store(
            course => course.CompletedLessons,
            new CompletedLessonData(lesson, synchronized: false),
            async child => await api.StoreCompletedLesson(lesson.InWeekIndex, child, lesson.ID)
        );
    }

    public void AddBalloonTickets(IChild child, int count) => unsentTickets.AddBonus(child, count);

    /// <summary>
    /// The end of the way for tickets, also called by StoreGame when the game was left before its
    /// end screen.
    /// </summary>
    public void GiveTickets(IChild child, int count)
    {
        unsentTickets.Landed(child, count);
        child.AddTickets(count);
        // Last, because SendNow may run into the upload at once, and that reads the child's
        // tickets and may replace the total.
        uploader.SendNow().Unawaited();
    }

    /// <summary>
    /// The progress is looked up by the signed-in user, so a child of another account gives 0
    /// instead of being sought in the wrong progress.
    /// </summary>
    public int GetUnsentTickets(IChild child) =>
        userHolder.Value is { } user && user.Children.Contains(child)
            ? unsentTickets.In(child, file.GetUserProgress(user.ID))
            : 0;

    public void KeepTickets(IChild child)
    {
        if (userHolder.Value is { } user && user.Children.Contains(child))
            unsentTickets.Keep(child, file.GetUserProgress(user.ID));
    }

    public void RestoreTickets(IChild child) => unsentTickets.Restore(child);

    /// <summary>
    /// The doubt is raised before the upload, whose last step asks the server only for totals that
    /// are needed. The task ends after the first try, even when that failed and later ones follow.
    /// </summary>
    public Task RefreshTickets(IChild child)
    {
        unsentTickets.DoubtTotal(child);
        return uploader.SendNow();
    }

    /// <summary>
    /// The list is a copy, so a result stored meanwhile doesn't disturb whoever walks through it;
    /// the records in it are the live ones. Without a current course it is empty.
    /// </summary>
    public IReadOnlyList<WatchedVideoData> GetWatchedVideos() =>
        [.. Current()?.Progress.WatchedVideos.Values.AsEnumerable() ?? []];

    /// <summary>
    /// Any stored result counts, whatever its percentage and whether or not the server has it, but
    /// only in the current course.
    /// </summary>
    public bool IsTestCompleted(int lessonId) => GetCompletedTests().Any(test => test.ID == lessonId);

    public IReadOnlyList<CompletedTestData> GetCompletedTests() =>
        [.. Current()?.Progress.CompletedTests.Values.AsEnumerable() ?? []];

    /// <summary>With the games' ids, the last played first.</summary>
    public (IReadOnlyList<CompletedGameData> Games, IReadOnlyList<int> Order) GetCompletedGames() =>
        Current() is { Progress: var progress }
            ? ([.. progress.CompletedGames.Values], [.. progress.GamesOrder])
            : ([], []);

    public void UpdateGamePosition(int gameID)
    {
        Logger.Log($"<b>[ProgressManagerService]</b> Updating position for game ID {gameID}");
        if (Current() is not { } place || !place.Progress.CompletedGames.ContainsKey(gameID))
            return;

        // Memory has the new order at once; the write is not awaited, so the caller goes on before
        // the file has it.
        place.Progress.MoveToFront(gameID);
        _ = file.StoreUserProgress(place.User);
    }

    /// <summary>
    /// The course is the one passed in, which need not be the child's current one; only the user
    /// and child come from the holder. Failures don't reach the caller.
    /// </summary>
    public async Task SynchronizeCourse(ICourse course)
    {
        Logger.Log("<color=blue><b>[ProgressManagerService]</b> Synchronization started. </color>");
        if (userHolder.Value is not { CurrentChild: { } child } user)
            return;

        try
        {
            await Synchronize(file.GetUserProgress(user.ID), child, course);
        }
        catch (Exception e)
        {
            crashReports.Report(e);
            uploader.SendLater(); // what is unsent stays so until then
        }
    }

    /// <summary>
    /// Belongs to the moment when a course is asked for, not when it arrives: a record sent in
    /// between is marked by Sent again and must keep that mark, as the answer may lack it. The mark
    /// is not stored, so no write follows.
    /// </summary>
    public void ForgetNews(IChild child)
    {
        if (userHolder.Value is not { } user)
            return;
        var courses = file.GetUserProgress(user.ID).GetChildProgress(child.ID).CourseProgresses.Values;
        foreach (var record in courses.SelectMany(course => course.GetRecords()))
            record.IsNews = false;
    }

    public void ShowUnsent(ICourse course)
    {
        if (userHolder.Value is { CurrentChild: { } child } user)
            CourseResults.Show(ProgressOf(user, child, course), course, isSaved: !api.IsNetworkAvailable);
    }

    public async Task DownloadVideoProgressData()
    {
        if (Current() is not { } place)
            return;

        var videos = place.Progress.WatchedVideos;
        // only the course knows where its videos are; a link kept from a time without a network leads to a file
        foreach (var lesson in place.Course.Lessons())
        {
            // Say the server's list has videos 7 and 9, and the device neither. If only 7 is among
            // the course's lessons, it is added here as synchronized, and 9 is left for the
            // loading below.
            if (videos.TryGetValue(lesson.ID, out var known))
                known.Describe(lesson);
            else if (place.Course.CompletedVideos.Contains(lesson.ID))
                videos.Add(lesson.ID, new(lesson, synchronized: true));
        }
        foreach (
            var lesson in await LoadAll<ILesson>(place.Course.CompletedVideos.Where(id => !videos.ContainsKey(id)))
        )
            videos.TryAdd(lesson.ID, new(lesson, synchronized: true));

        // TryAdd leaves an existing record alone. Overwriting an unsent one with a synchronized
        // one would keep it from ever being uploaded.
        foreach (var lesson in place.Course.GetAllCompletedLessons())
            place.Progress.CompletedLessons.TryAdd(lesson.ID, new(lesson, synchronized: true));
        await file.StoreUserProgress(place.User);
    }

    /// <summary>
    /// Completes the records of games in the course's completed list. A game counts as missing
    /// without a record or with a PreviewID of 0: with 5 at preview 12, 6 at preview 0 and 7
    /// unknown, 6 and 7 are looked up.
    /// </summary>
    public async Task DownloadGamesProgressData()
    {
        if (Current() is not { } place)
            return;

        var games = place.Progress.CompletedGames;
        // a test's games may be known by their reward only
        List<int> missing =
        [
            .. place.Course.CompletedGames.Where(id => games.GetValueOrDefault(id) is not { PreviewID: > 0 }),
        ];
        var previews = PreviewsOf(place.Course);
        foreach (var id in missing.Where(previews.ContainsKey))
            Known(id).PreviewID = previews[id];
        // a whole game for its preview's number: only if no lesson tells it
        foreach (var game in await LoadAll<IMiniGame>(missing.Where(id => !previews.ContainsKey(id))))
            Known(game.ID).Describe(game);
        await file.StoreUserProgress(place.User);

        // Finds the game's record or creates one. A game new to the order goes to the front, so of
        // several the last one handled ends up first.
        CompletedGameData Known(int id)
        {
            if (!place.Progress.GamesOrder.Contains(id))
                place.Progress.MoveToFront(id);
            if (games.TryGetValue(id, out var known))
                return known;
            // A completed game counts as rewarded, so StoreGame doesn't take a later win for the
            // first and give tickets again.
            var status = StatusOf(id, place.Course);
            return games[id] = new(id, status, wasRewarded: status.IsCompleted);
        }
    }

    private async Task Synchronize(UserProgress progress, IChild child, ICourse course)
    {
        var childProgress = progress.GetChildProgress(child.ID);
        var results = childProgress.GetCourseProgress(course.ID, course.IsMain);
        // Read once so that both steps below agree: online, the server's word is taken and isSaved
        // is false; offline, the kept results stand and isSaved is true.
        var isOnline = api.IsNetworkAvailable;
        if (isOnline)
            CourseResults.TakeServersWord(results, course);
        CourseResults.Show(results, course, isSaved: !isOnline);
        unsentTickets.Show(child, childProgress);
        // Before the upload, so that what the course has changed is in the file even if sending
        // fails.
        await file.StoreUserProgress(progress);

        unsentTickets.DoubtTotal(child); // the account may have been read before a payment, and arrived after it
        // Send, unlike SendNow, lets its failure through to SynchronizeCourse, which arranges the
        // next try.
        await uploader.Send();
    }

    /// <summary>
    /// The common path of videos, tests and lessons: listOf picks the dictionary, send gets the
    /// child's id, and serversListOf, if given, names the course's list that an accepted id joins.
    /// Without a network there is one write and the record stays unsent; with one, a second write
    /// keeps the outcome. Failures other than a RequestException go to the caller.
    /// </summary>
    private async Task Store<T>(
        Func<CourseProgress, Dictionary<int, T>> listOf,
        T result,
        Func<int, Task<BaseResponse?>> send,
        Func<ICourse, List<int>>? serversListOf = null
    )
        where T : ProgressRecord
    {
        if (Current() is not { } place)
            return;

        var results = listOf(place.Progress);
        var previous = results.GetValueOrDefault(result.ID);
        // The last result replaces the one before, not the better one: a test with 80 percent and
        // then 40 is kept with 40. The previous one is held only for a refusal.
        results[result.ID] = result;
        await file.StoreUserProgress(place.User);
        // No retry is started here: the uploader hears when the network returns.
        if (!api.IsNetworkAvailable)
            return;

        try
        {
            var answer = await send(place.Child.ID);
            // Must come before Sent, or a refused record would be marked as known to the server.
            answer.ThrowIfRefused();
            result.Sent();
            serversListOf?.Invoke(place.Course).AddMissing(result.ID);
        }
        catch (RequestException e) when (e.IsRefused)
        {
            // A refusal is not retried, unlike the failures below, after which the record stays
            // unsynchronized for the uploader.
            Restore(results, result, previous);
        }
        catch (RequestException e)
        {
            Logger.Log($"[ProgressManagerService] Kept for the next upload: {e.Message}");
            uploader.SendLater();
        }
        await file.StoreUserProgress(place.User);
    }

    /// <summary>A refused result leaves what was known before, unless a newer one has come since.</summary>
    private static void Restore<T>(Dictionary<int, T> results, T refused, T? previous)
        where T : ProgressRecord
    {
        // Compares the objects, not the ids: a newer result has the same id, and putting the
        // previous one back over it would lose it.
        if (results.GetValueOrDefault(refused.ID) != refused)
            return;
        if (previous is null)
            results.Remove(refused.ID);
        else
            results[refused.ID] = previous;
    }

    /// <summary>Of the games in the lessons that are held.</summary>
    private static Dictionary<int, int> PreviewsOf(ICourse course) =>
        course
            .Lessons()
            .SelectMany(lesson => lesson.MiniGames.Select(game => game.ID).Zip(lesson.MiniGamesPreviews))
            .Where(game => game.Second > 0)
            .DistinctBy(game => game.First)
            .ToDictionary();

    /// <summary>The game's record knows no child; its lesson does, if it is held.</summary>
    private static MiniGameStatus StatusOf(int gameId, ICourse course)
    {
        foreach (var lesson in course.Lessons())
        {
            // The index of the game in its lesson also finds its status; 0 is the first game, a
            // negative number means that the lesson lacks it.
            if (lesson.IndexOfGame(gameId) is >= 0 and var index)
                return lesson.CompletedGames[index];
        }
        // No held lesson has the game, but the ids asked for come from the course's completed
        // games, so it counts as completed.
        return new() { WasCompleted = 1 };
    }

    /// <summary>
    /// Loads all at once and keeps those of the wanted type. One failure empties the whole result:
    /// if one of three ids fails, the other two are dropped as well, and the caller goes on with
    /// what it has.
    /// </summary>
    private async Task<IReadOnlyList<T>> LoadAll<T>(IEnumerable<int> ids)
    {
        try
        {
            var records = await Task.WhenAll(
                ids.Select(id => content.Load(id, typeof(IMiniGame), typeof(TextureData), typeof(SoundData)))
            );
            return [.. records.OfType<T>()];
        }
        catch (Exception e)
        {
            Logger.LogException(e); // the history shows what is here
            return [];
        }
    }

    private Place? Current()
    {
        if (userHolder.Value is not { CurrentChild: { CurrentCourse: { } course } child } user)
            return null;

        // GetUserProgress keeps one object per account, so what is changed through the place's
        // Progress gets into the file when its User is stored.
        return new(file.GetUserProgress(user.ID), child, course, ProgressOf(user, child, course));
    }

    private CourseProgress ProgressOf(IUser user, IChild child, ICourse course) =>
        file.GetUserProgress(user.ID).GetChildProgress(child.ID).GetCourseProgress(course.ID, course.IsMain);

    /// <summary>The child may go on elsewhere while its result is being sent.</summary>
    private sealed record Place(UserProgress User, IChild Child, ICourse Course, CourseProgress Progress);
}
