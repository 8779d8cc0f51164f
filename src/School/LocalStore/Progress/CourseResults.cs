using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>Brings in line what device and server know of a course.</summary>
internal static class CourseResults
{
    /// <summary>Of a course that has just come from the server.</summary>
    public static void TakeServersWord(CourseProgress progress, ICourse course)
    {
        TakeTests(progress, course);
        ForgetDropped(progress, course);
    }

    /// <summary>
    /// The course shows the child everything it has done. The server's lacks what it was not told; without a network the
    /// course is the one saved on the device, and may be older than any result here.
    /// </summary>
    public static void Show(CourseProgress progress, ICourse course, bool isSaved)
    {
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
            where T : ProgressRecord =>
            records.Values.Where(record => isSaved || !record.Synchronized || record.IsNews);
    }

    /// <summary>The server's word on tests that were done, perhaps on another device.</summary>
    private static void TakeTests(CourseProgress progress, ICourse course)
    {
        foreach (var test in course.Lessons().Where(lesson => lesson.IsTest))
        {
            if (
                course.CompletedTests.Contains(test.ID)
                && progress.CompletedTests.GetValueOrDefault(test.ID) is null or { Synchronized: true, IsNews: false }
            )
            {
                var correct = test.MiniGames.Sum(game => game.Statistic?.SuccessfulPassing ?? 0);
                var known = progress.CompletedTests[test.ID] = new(test, synchronized: true);
                known.SetScore(test.MiniGames.Count, correct);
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

        var open = course.Lessons().Where(lesson => !lesson.IsCompleted).Select(lesson => lesson.ID).ToHashSet();
        Forget("Lesson", progress.CompletedLessons, lesson => !open.Contains(lesson.ID));
    }

    private static void Forget<T>(string kind, Dictionary<int, T> records, Func<T, bool> isKnown)
        where T : ProgressRecord
    {
        foreach (
            var record in records.Values.Where(r => r is { Synchronized: true, IsNews: false } && !isKnown(r)).ToArray()
        )
        {
            records.Remove(record.ID);
            Logger.Log(
                $"<color=red><b>[ProgressManagerService]</b> {kind} progress ID = {record.ID} DELETED. </color>"
            );
        }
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

    /// <summary>None when another lesson has taken its place.</summary>
    private static ILesson? LessonOf(ICourse course, ProgressRecord record) =>
        course.Weeks.GetValueOrDefault(record.WeekNum)?.ElementAtOrDefault(record.LessonIndex) is { } lesson
        && lesson.ID == record.OfLesson
            ? lesson
            : null;
}
