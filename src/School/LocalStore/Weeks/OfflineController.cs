using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>Takes the week that the child has reached and the next one along, with their videos.</summary>
public sealed class OfflineController(
    ICurrentCoreGetter<IUser> currentUser,
    ICurrentCoreGetter<IChild> currentChild,
    ICurrentCoreGetter<ICourse> currentCourse,
    WeekPreloadController preloader,
    UsersContentLocalDataSaveLoader tree,
    FilesLoader files,
    ISaveLoader content,
    ApiService api,
    DataFolder data,
    CrashReports crashReports
) : IOfflineController, IDisposable
{
    private const int MaxWeeksCount = 2;

    private CancellationTokenSource? _download;
    private Task _lastDownload = Task.CompletedTask;

    public IWeekPreloadController WeekPreloadController => preloader;

    public bool IsDownloaded
    {
        get
        {
            if (currentChild.Value is null || currentCourse.Value is not { } course)
                return false;
            var stored = StoredWeeks.Count;
            return stored == MaxWeeksCount || (stored == 1 && WeeksToStore(course).Count == 1);
        }
    }

    public bool IsUpToDate =>
        IsDownloaded && WeeksToStore(currentCourse.Value!).TrueForAll(week => StoredWeeks.Contains(week.WeekNum));

    private List<int> StoredWeeks =>
        GetChildrenInfos().Find(info => info.ChildID == currentChild.Value?.ID)?.OfflineWeeks ?? [];

    /// <summary>Begins anew. A download that is cancelled, or loses its network, tells nobody.</summary>
    /// <param name="onError">Whether the disk is full, the free megabytes and the needed ones; -1 when unknown.</param>
    public void StartDownload(Action? onSuccess, Action<bool, int, int>? onError)
    {
        CancelDownload();
        _lastDownload = Run(_download = new(), _lastDownload, onSuccess, onError);
        _lastDownload.Unawaited();
    }

    public void CancelDownload()
    {
        if (_download is not { } download)
            return;
        _download = null;
        download.Cancel();
        Logger.Log("Загрузка оффлайн уроков остановлена");
    }

    public void ClearFiles()
    {
        var weeks = tree
            .CurrentChild?.CoursesLocalData.Courses.SelectMany(course => course.WeeksLocalData.Weeks)
            .Where(week => week.IsOffline || week.HaveOfflineLessons())
            .ToList();
        if (weeks is not { Count: > 0 })
        {
            Logger.Log("Нет скаченного оффлайна");
            return;
        }
        weeks.ForEach(week => week.DeleteOffline());
        tree.Update();
    }

    public List<ChildOfflineData> GetChildrenInfos() => InfosOf(tree.CurrentUser);

    public bool HasWeeksOf(IUser account) => InfosOf(tree.Find(account)).Count > 0;

    public void Dispose() => CancelDownload();

    private static List<ChildOfflineData> InfosOf(UserLocalData? account) =>
        [
            .. from child in account?.ChildrenLocalData.Children ?? []
            let weeks = child
                .CoursesLocalData.Courses.Select(course => course.WeeksLocalData.GetOfflineWeeks())
                .FirstOrDefault(weeks => weeks.Count > 0)
            where weeks is not null
            select new ChildOfflineData(child.Id, weeks),
        ];

    private static List<WeekLessons> WeeksToStore(ICourse course) =>
        [
            .. course
                .Weeks.Values.Where(week => week.WeekNum >= course.RabbitWeekNum)
                .Where(week => week is { IsEmpty: false, Count: > 0 })
                .Take(MaxWeeksCount),
        ];

    private async Task Run(
        CancellationTokenSource download,
        Task before,
        Action? onSuccess,
        Action<bool, int, int>? onError
    )
    {
        await before; // it may still be tidying up
        api.OnNetworkAvailableError += OnNetworkAvailableError;
        try
        {
            ClearFiles();
            await Download(download);
        }
        catch (Exception) when (_download != download)
        {
            return;
        }
        catch (Exception e)
        {
            _download = null;
            crashReports.Report(e);
            var isFull = Causes(e).Any(cause => cause is IOException { HResult: DataFolder.FullDisk });
            onError?.Invoke(isFull, isFull ? FreeMegabytes() : -1, -1);
            return;
        }
        finally
        {
            api.OnNetworkAvailableError -= OnNetworkAvailableError;
        }

        _download = null;
        currentUser.Value?.Save(); // without a network it must tell of both weeks
        onSuccess?.Invoke();
    }

    private async Task Download(CancellationTokenSource download)
    {
        if (currentCourse.Value is not { } course)
            throw new InvalidOperationException("No course is open.");
        if (!await course.FetchWeek(course.RabbitWeekNum + 1))
            throw new InvalidOperationException($"Week {course.RabbitWeekNum + 1} has not arrived.");
        var weeks = WeeksToStore(course);
        if (weeks.Count == 0)
            throw new InvalidOperationException($"The course has no week {course.RabbitWeekNum}.");

        var local = weeks.ConvertAll(week => tree.GetWeekLocalData(course, week.WeekNum)!);
        var videos = new LessonVideos(api, files, preloader.UpdateStep);
        try
        {
            await preloader.PreloadWeeksOffline(weeks, DownloadVideoAndPreview, download.Token);
        }
        finally
        {
            // a video whose lesson did not come whole would only fill the disk
            foreach (var lesson in local.SelectMany(week => week.LessonsLocalData.Lessons).Where(l => !l.IsOffline))
                lesson.TryDeleteOffline();
        }

        async Task DownloadVideoAndPreview(ILesson lesson, CancellationToken token)
        {
            if (lesson.IsTest)
            {
                Logger.Log($"У теста отсутствуют видео и превью урока {lesson.ID}");
                return;
            }
            try
            {
                var folder = tree.GetLessonLocalData(course, lesson.WeekNum, lesson)!.AddOffline();
                await videos.Bring(lesson, folder, token);
            }
            catch
            {
                download.Cancel(); // the others would load for minutes, and for nothing
                throw;
            }
        }
    }

    private void OnNetworkAvailableError()
    {
        CancelDownload();
        content.Clear();
    }

    private int FreeMegabytes() => (int)(new DriveInfo(data.FullPath).AvailableFreeSpace / (1024 * 1024));

    private static IEnumerable<Exception> Causes(Exception? e)
    {
        for (; e is not null; e = e.InnerException)
            yield return e;
    }
}
