using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>Brings device and server in line when a course loads.</summary>
public sealed class ProgressUploader(ApiService api, ProgressFile file, UnsentTickets unsentTickets, BonusPayment bonus)
{
    public async Task Synchronize(UserProgress user, IUser account, IChild child, ICourse course)
    {
        var childProgress = user.GetChildProgress(child.ID);
        var progress = childProgress.GetCourseProgress(course.ID, course.IsMain);
        var isOnline = api.IsNetworkAvailable;
        if (isOnline)
        {
            TakeTests(progress, course);
            ForgetDropped(progress, course);
        }
        ShowResults(progress, course);
        unsentTickets.Show(child, childProgress);
        await file.StoreUserProgress(user);

        if (isOnline)
            await UploadNotSynchronyzed(user, account, child);
    }

    /// <summary>The server's word on tests that were done, perhaps on another device.</summary>
    private static void TakeTests(CourseProgress progress, ICourse course)
    {
        foreach (var test in LessonsOf(course).Where(lesson => lesson.IsTest))
        {
            if (
                course.CompletedTests.Contains(test.ID)
                && progress.CompletedTests.GetValueOrDefault(test.ID) is null or { Synchronized: true }
            )
            {
                var tasks = test.MiniGames.Count;
                var correct = test.MiniGames.Sum(game => game.Statistic?.SuccessfulPassing ?? 0);
                progress.CompletedTests[test.ID] = new(test, synchronized: true)
                {
                    Percent = correct < 1 ? 0 : 100 / tasks * correct,
                    NumOfTasks = tasks,
                    NumOfCorrect = correct,
                };
            }

            foreach (var (index, game) in test.MiniGames.Index())
            {
                if (test.GamesRewardTaken.ElementAtOrDefault(index) != 1)
                    continue;
                if (progress.CompletedGames.TryGetValue(game.ID, out var known))
                    known.WasRewarded = true;
                else
                    progress.CompletedGames.Add(game.ID, new(game.ID, test.CompletedGames[index], wasRewarded: true));
            }
        }
    }

    /// <summary>What the server once knew and lists no longer was taken back there.</summary>
    private static void ForgetDropped(CourseProgress progress, ICourse course)
    {
        Forget("Video", progress.WatchedVideos, video => course.CompletedVideos.Contains(video.ID));
        Forget("Test", progress.CompletedTests, test => course.CompletedTests.Contains(test.ID));
        Forget("Game", progress.CompletedGames, game => course.CompletedGames.Contains(game.ID));
        progress.GamesOrder.RemoveAll(id => !progress.CompletedGames.ContainsKey(id));

        var open = LessonsOf(course).Where(lesson => !lesson.IsCompleted).Select(lesson => lesson.ID).ToHashSet();
        Forget("Lesson", progress.CompletedLessons, lesson => !open.Contains(lesson.ID));
    }

    private static void Forget<T>(string kind, Dictionary<int, T> records, Func<T, bool> isKnown)
        where T : ProgressRecord
    {
        foreach (var record in records.Values.Where(record => record.Synchronized && !isKnown(record)).ToArray())
        {
            records.Remove(record.ID);
            Logger.Log(
                $"<color=red><b>[ProgressManagerService]</b> {kind} progress ID = {record.ID} DELETED. </color>"
            );
        }
    }

    /// <summary>
    /// The course shows the child everything it has done. The server's lacks what it was not told; without a network the
    /// course is the one saved on the device, and may be older than any result here.
    /// </summary>
    public void ShowResults(CourseProgress progress, ICourse course)
    {
        var isSaved = !api.IsNetworkAvailable;
        foreach (var video in Missing(progress.WatchedVideos))
        {
            if (LessonOf(course, video) is { } lesson)
                lesson.VideoPlayed = true;
            course.CompletedVideos.AddMissing(video.ID);
        }
        foreach (var done in Missing(progress.CompletedLessons))
        {
            if (LessonOf(course, done) is { } lesson)
                lesson.IsCompleted = true;
        }
        foreach (var test in Missing(progress.CompletedTests))
        {
            if (LessonOf(course, test) is { } lesson)
            {
                lesson.CompletedGames = [.. test.CompletedGames];
                lesson.IsCompleted = true;
            }
            course.CompletedTests.AddMissing(test.ID);
        }
        foreach (var game in Missing(progress.CompletedGames))
        {
            if (LessonOf(course, game) is { } lesson && game.GameIndex < lesson.CompletedGames.Count)
                Show(game, lesson);
            course.CompletedGames.AddMissing(game.ID);
        }

        IEnumerable<T> Missing<T>(Dictionary<int, T> records)
            where T : ProgressRecord => records.Values.Where(record => isSaved || !record.Synchronized);
    }

    private static void Show(CompletedGameData game, ILesson lesson)
    {
        MiniGameStatus known = lesson.CompletedGames[game.GameIndex];
        // a win stays a win; only a test can be failed later, here or, as the saved course may know, elsewhere
        var isOutdated = lesson.IsTest
            ? game.Synchronized && game.GameStatus.TimesPlayed <= known.TimesPlayed
            : known.IsCompleted && !game.GameStatus.IsCompleted;
        if (!isOutdated)
            lesson.CompletedGames[game.GameIndex] = game.GameStatus;
    }

    /// <summary>All that waits, whoever did it and in whichever course: that one may never be opened again.</summary>
    private async Task UploadNotSynchronyzed(UserProgress user, IUser account, IChild current)
    {
        Logger.Log("<color=blue><b>[ProgressManagerService]</b> Try to upload not synchronyzed data. </color>");
        var changed = new HashSet<IChild>();
        // its own come first: what fails for a sibling must not hold them back
        foreach (var child in account.Children.OrderByDescending(child => child == current))
        {
            var unsent = user.GetChildProgress(child.ID).GetUnsent();
            if (unsent.Count == 0)
                continue;
            await Upload(user, unsent, child);
            unsentTickets.Keep(child, child.Tickets - unsentTickets.In(child, user));
            changed.Add(child);
        }
        if (await bonus.Pay(current))
            changed.Add(current);
        if (changed.Count > 0)
            await TakeTickets(user, changed);
    }

    /// <summary>
    /// The server takes an upload whole or not at all. A lesson that is gone from the programme must not hold back the
    /// results of all others, so after a refusal each lesson goes alone.
    /// </summary>
    private async Task Upload(UserProgress user, IReadOnlyList<ProgressRecord> unsent, IChild child)
    {
        try
        {
            var answer = await api.SaveProgress(ToUpload(unsent, child.ID));
            answer.ThrowIfRefused();
            foreach (var record in unsent)
                record.Sent();
            await file.StoreUserProgress(user);
        }
        catch (RequestException e) when (e.IsRefused)
        {
            ProgressRecord[][] lessons = [.. unsent.GroupBy(LessonIdOf).Select(lesson => lesson.ToArray())];
            if (lessons.Length == 1)
                Logger.LogError($"[ProgressManagerService] Lesson {LessonIdOf(unsent[0])} is refused: {e.Message}");
            else
            {
                foreach (var lesson in lessons)
                    await Upload(user, lesson, child);
            }
        }
    }

    private static int LessonIdOf(ProgressRecord record) =>
        record is CompletedGameData game ? game.LessonID : record.ID;

    /// <summary>Of a result whose answer was lost only the server knows whether it had paid already.</summary>
    public async Task TakeTickets(UserProgress user, IReadOnlyCollection<IChild> children)
    {
        var answer = await api.GetUser();
        foreach (var child in children)
        {
            if (answer?.Data?.Children.FirstOrDefault(c => c.Id == child.ID) is not { } known)
                continue;
            var missing = known.TicketsCount + unsentTickets.In(child, user) - child.Tickets;
            if (missing != 0)
                child.AddTickets(missing);
        }
    }

    private static ProgressUpload ToUpload(IReadOnlyList<ProgressRecord> unsent, int child) =>
        new([
            .. unsent
                .GroupBy(record => record.WeekNum)
                .Select(week => new ProgressUpload.Week(
                    week.Key,
                    Lessons:
                    [
                        .. week.OfType<CompletedLessonData>()
                            .Select(r => new ProgressUpload.Lesson(r.LessonIndex, r.ID, child)),
                    ],
                    Videos:
                    [
                        .. week.OfType<WatchedVideoData>()
                            .Select(r => new ProgressUpload.Lesson(r.LessonIndex, r.ID, child)),
                    ],
                    Games: [.. week.OfType<CompletedGameData>().Select(r => ToUpload(r, child))],
                    Tests: [.. week.OfType<CompletedTestData>().Select(r => ToUpload(r, child))]
                )),
        ]);

    private static ProgressUpload.Game ToUpload(CompletedGameData game, int child) =>
        new(
            game.LessonIndex,
            game.GameIndex,
            game.GameStatus,
            game.LessonID,
            child,
            game.ShouldAddTickets ? 1 : 0,
            game.GameDescription,
            game.ID
        );

    private static ProgressUpload.Test ToUpload(CompletedTestData test, int child) =>
        new(test.Percent, test.NumOfTasks, test.NumOfCorrect, test.LessonIndex, test.ID, child);

    internal static IEnumerable<ILesson> LessonsOf(ICourse course) =>
        course.Weeks.Values.SelectMany(week => week).OfType<ILesson>();

    /// <summary>None when another lesson has taken its place.</summary>
    private static ILesson? LessonOf(ICourse course, ProgressRecord record) =>
        course.Weeks.GetValueOrDefault(record.WeekNum)?.ElementAtOrDefault(record.LessonIndex) is { } lesson
        && lesson.ID == LessonIdOf(record)
            ? lesson
            : null;
}
