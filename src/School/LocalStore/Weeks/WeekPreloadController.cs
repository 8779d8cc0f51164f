using Zorvishek.Engine.Device;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Brings whole weeks to the device: before a game of the week is played, and with the videos for a time without a
/// network.
/// </summary>
public sealed class WeekPreloadController(
    ICurrentCoreGetter<ICourse> courseGetter,
    ICurrentCoreGetter<ILesson> lessonGetter,
    UsersContentLocalDataSaveLoader tree,
    ISaveLoader content,
    ApiService api,
    IDevice device,
    IFadeLogic fade,
    IPopUp popUp,
    TimeProvider time
) : IWeekPreloadController
{
    /// <summary>Beside its games: the pictures, the end of the games, the video and its preview.</summary>
    private const int FullStepsCount = 4;

    /// <summary>The pictures and the end of the games.</summary>
    private const int PartStepsCount = 2;

    private CancellationTokenSource? _preparing;

    /// <summary>Deletes the half of a week that is being loaded for a game.</summary>
    private Action? _dropWeek;

    public event Action? WeeksPreloadBegan;
    public event Action? WeekPreloadBegun;
    public event Action? WeekPreloadEnded;
    public event Action? WeekPreloadFailed;
    public event Action? WeeksPreloadEnded;
    public event Action? StepChanged;
    public event Action? StepAdded;

    public bool IsPreparingGame => _preparing is not null;

    public int TotalSteps { get; private set; }
    public int LoadedSteps { get; private set; }

    /// <summary>
    /// Brings the current lesson's week to the device if it isn't there, and hands over the whole game to run. A failure
    /// is shown; a second tap meanwhile counts for nothing.
    /// </summary>
    /// <param name="showFade">Close the curtain while a game is read from the device.</param>
    public async Task CheckMiniGameForPreload(IMiniGame miniGame, Action<IMiniGame> onWeekPreloaded, bool showFade)
    {
        if (_preparing is not null || courseGetter.Value is not { } course || lessonGetter.Value is not { } lesson)
            return;

        IMiniGame? game = null;
        var week = WeekToLoad(course, lesson);
        using var curtain = showFade && week is null ? fade.FadeIn() : null; // else the bar shows how far the week is
        using var preparing = _preparing = new();
        api.OnNetworkAvailableError += StopPreload;
        device.StaysAwake = true;
        try
        {
            game = week is null
                ? await Load(miniGame, lesson, course.CurrentWeekNum, preparing.Token)
                : await LoadWithWeek(miniGame, course, lesson, week, preparing.Token);
        }
        catch (Exception) when (preparing.IsCancellationRequested) { }
        catch (Exception e)
        {
            Logger.LogException(e);
            popUp.ShowGameNotLoaded();
        }
        finally
        {
            api.OnNetworkAvailableError -= StopPreload;
            device.StaysAwake = false;
            if (_preparing == preparing) // after a stop the next one may be under way
                (_preparing, _dropWeek) = (null, null);
        }

        if (game is null)
            WeekPreloadFailed?.Invoke();
        else
            onWeekPreloaded(game);
    }

    /// <summary>Counts one step of a week that is being loaded.</summary>
    public void UpdateStep()
    {
        LoadedSteps++;
        StepChanged?.Invoke();
    }

    /// <summary>Weeks of the current course with all that a time without a network needs.</summary>
    /// <param name="after">Brings what a lesson needs beside its games. Counts its own two steps.</param>
    public async Task PreloadWeeksOffline(
        IReadOnlyList<WeekLessons> weeks,
        Func<ILesson, CancellationToken, Task> after,
        CancellationToken token
    )
    {
        token.ThrowIfCancellationRequested();
        if (courseGetter.Value is not { } course)
            return;

        var start = time.GetTimestamp();
        device.StaysAwake = true;
        try
        {
            Count(weeks.SelectMany(week => week).OfType<ILesson>(), FullStepsCount);
            WeeksPreloadBegan?.Invoke();
            await Task.WhenAll(weeks.Select(week => PreloadWeekOffline(course, week, after, token)));
            Logger.Log($"ВСЕ НЕДЕЛИ ЗАГРУЖЕНЫ. Время = {time.GetElapsedTime(start).TotalSeconds}");
            WeeksPreloadEnded?.Invoke();
        }
        finally
        {
            TotalSteps = LoadedSteps = 0;
            device.StaysAwake = false;
        }
    }

    public void StopPreload()
    {
        if (_preparing is not { } preparing)
            return;

        var dropWeek = _dropWeek;
        (_preparing, _dropWeek) = (null, null);
        preparing.Cancel();
        dropWeek?.Invoke();
        content.Clear();
    }

    public void Dispose() => _preparing?.Cancel();

    /// <summary>None if the lesson's files are on the device, or nothing can be kept there.</summary>
    private WeekLocalData? WeekToLoad(ICourse course, ILesson lesson) =>
        tree.GetWeekLocalData(course, course.CurrentWeekNum) is { } week
        && !week.LessonsLocalData.Get(lesson).IsPreloaded
            ? week
            : null;

    private async Task<IMiniGame> LoadWithWeek(
        IMiniGame miniGame,
        ICourse course,
        ILesson lesson,
        WeekLocalData week,
        CancellationToken token
    )
    {
        if (week is { IsPreloaded: false, IsOffline: false })
            _dropWeek = () => Delete(week, course);
        var start = time.GetTimestamp();
        List<ILesson> lessons = [.. course.Weeks[week.Id].OfType<ILesson>().Where(l => l.ID > 0)];
        Count(lessons, PartStepsCount);
        try
        {
            await PreloadWeek(course, week, lessons, after: null, token);
        }
        catch (Exception e) when (!token.IsCancellationRequested)
        {
            // a full disk or another lesson's fault must not keep the child from this game; the next one tries again
            Logger.LogException(e);
        }
        var game = await Load(miniGame, lesson, week.Id, token);
        Logger.Log($"НЕДЕЛЯ ЗАГРУЖЕНА. Время = {time.GetElapsedTime(start).TotalSeconds}");
        WeekPreloadEnded?.Invoke();
        return game;
    }

    private void Delete(WeekLocalData week, ICourse course)
    {
        tree.GetCourseLocalData(course)?.WeeksLocalData.DeleteWeek(week);
        tree.Update();
        Logger.Log("Текущая неделю удалена");
    }

    private static async Task<IMiniGame> Load(IMiniGame tile, ILesson lesson, int week, CancellationToken token)
    {
        var game = await lesson.DownloadMiniGame(tile, week, token);
        var isStillTheTile = game == tile && !lesson.LocalPreloadedMiniGamesIds.Contains(tile.ID);
        return isStillTheTile ? throw new IOException($"Game {tile.ID} has not arrived.") : game;
    }

    private async Task PreloadWeekOffline(
        ICourse course,
        WeekLessons lessons,
        Func<ILesson, CancellationToken, Task> after,
        CancellationToken token
    )
    {
        var start = time.GetTimestamp();
        if (tree.GetWeekLocalData(course, lessons.WeekNum) is not { } week)
            return;

        if (week is { IsPreloaded: true, IsOffline: true })
            AddSteps(TotalSteps / 2);
        else
        {
            var hadGames = week.IsPreloaded;
            await PreloadWeek(course, week, [.. lessons.OfType<ILesson>()], after, token);
            if (hadGames)
                WeekPreloadEnded?.Invoke();
        }
        Logger.Log($"НЕДЕЛЯ {week.Id} ЗАГРУЖЕНА. Время = {time.GetElapsedTime(start).TotalSeconds}");
    }

    private async Task PreloadWeek(
        ICourse course,
        WeekLocalData week,
        IReadOnlyList<ILesson> lessons,
        Func<ILesson, CancellationToken, Task>? after,
        CancellationToken token
    )
    {
        token.ThrowIfCancellationRequested();
        WeekPreloadBegun?.Invoke();
        await Task.WhenAll(lessons.Select(lesson => PreloadLesson(course, week, lesson, after, token)));
        token.ThrowIfCancellationRequested();

        if (after is null)
            tree.TryToDeleteOldWeeks(course, week);
        week.SetPreloaded(true);
        if (after is not null)
            week.SetOffline(true);
        tree.Update();
    }

    private async Task PreloadLesson(
        ICourse course,
        WeekLocalData week,
        ILesson lesson,
        Func<ILesson, CancellationToken, Task>? after,
        CancellationToken token
    )
    {
        var local = week.LessonsLocalData.Get(lesson);
        var isForOffline = after is not null;
        if (local.IsPreloaded && local.IsEqual(lesson) && (local.IsOffline || !isForOffline))
        {
            AddSteps(isForOffline ? FullStepsCount : PartStepsCount);
            return;
        }

        local.SetPreloaded(null);
        await Task.WhenAll(
            course.DownloadLesson(lesson, week.Id, isPreloading: true, token, UpdateStep),
            DownloadMiniGames(week.Id, lesson, token),
            after?.Invoke(lesson, token) ?? Task.CompletedTask
        );
        token.ThrowIfCancellationRequested();

        local.SetPreloaded(lesson);
        local.IsOffline |= isForOffline;
        tree.Update();
    }

    private async Task DownloadMiniGames(int week, ILesson lesson, CancellationToken token)
    {
        await Task.WhenAll(lesson.MiniGames.Select(DownloadMiniGame));
        UpdateStep();

        // what comes is dropped at once: it is the files that count
        async Task DownloadMiniGame(IMiniGame game)
        {
            await lesson.DownloadMiniGame(game, week, token, mustBeWhole: true);
            UpdateStep();
        }
    }

    private void AddSteps(int count)
    {
        LoadedSteps += count;
        StepAdded?.Invoke();
    }

    private void Count(IEnumerable<ILesson> lessons, int steps)
    {
        LoadedSteps = 0;
        TotalSteps = lessons.Sum(lesson => steps + lesson.MiniGames.Count);
    }
}
