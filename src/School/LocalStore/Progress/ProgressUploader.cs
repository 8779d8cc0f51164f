using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Sends all that waits on the device, whoever did it and in whichever course: when a course loads, when the network
/// returns and, while it fails, again and again. A child may play for hours before the next course loads, and its shop
/// sells only for tickets that the server knows.
/// </summary>
public sealed class ProgressUploader : IDisposable
{
    private static readonly TimeSpan s_firstPause = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan s_longestPause = TimeSpan.FromMinutes(2);

    private readonly ApiService _api;
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly ProgressFile _file;
    private readonly UnsentTickets _unsentTickets;
    private readonly CrashReports _crashReports;
    private readonly TimeProvider _time;
    private readonly CancellationTokenSource _ended = new();
    private Task _sending = Task.CompletedTask;
    private bool _triesAgain;

    public ProgressUploader(
        ApiService api,
        ICurrentCoreGetter<IUser> user,
        ProgressFile file,
        UnsentTickets unsentTickets,
        CrashReports crashReports,
        TimeProvider time
    )
    {
        (_api, _user, _file, _unsentTickets) = (api, user, file, unsentTickets);
        (_crashReports, _time) = (crashReports, time);
        api.OnNetworkReturned += OnNetworkReturned;
    }

    /// <exception cref="RequestException">What is unsent stays so.</exception>
    public Task Send() => InTurn(SendAll);

    /// <summary>One after the other: an upload would bring a win once more whose own request is still open.</summary>
    public async Task InTurn(Func<Task> send)
    {
        while (!_sending.IsCompleted)
            await _sending.Ended();
        await (_sending = send());
    }

    /// <summary>Never fails: what could not be sent is sent later.</summary>
    public async Task SendNow()
    {
        if (!await TrySend())
            SendLater();
    }

    /// <summary>After a failure: tries until all is sent or the network is gone, whose return is heard of.</summary>
    public async void SendLater()
    {
        if (_triesAgain)
            return;

        _triesAgain = true;
        try
        {
            var pause = s_firstPause;
            do
            {
                await Task.Delay(pause, _time, _ended.Token);
                pause = pause < s_longestPause ? pause * 2 : pause;
            } while (_api.IsNetworkAvailable && !await TrySend());
        }
        catch (OperationCanceledException) { }
        finally
        {
            _triesAgain = false;
        }
    }

    public void Dispose()
    {
        _api.OnNetworkReturned -= OnNetworkReturned;
        _ended.Cancel();
    }

    private void OnNetworkReturned() => SendNow().Unawaited();

    /// <returns>Whether to try again would change nothing.</returns>
    private async Task<bool> TrySend()
    {
        try
        {
            await Send();
            return true;
        }
        catch (RequestException e)
        {
            Logger.Log($"[ProgressManagerService] Not sent: {e.Message}");
            return e.Refusal is not null; // with the session ended, it is sent after the next sign-in
        }
        catch (Exception e)
        {
            _crashReports.Report(e);
            return true;
        }
    }

    private async Task SendAll()
    {
        if (_user.Value is not { } account || !_api.IsNetworkAvailable || !_api.HasSession)
            return;

        Logger.Log("<color=blue><b>[ProgressManagerService]</b> Try to upload not synchronyzed data. </color>");
        var progress = _file.GetUserProgress(account.ID);
        // its own come first: what fails for a sibling must not hold them back
        foreach (var child in account.Children.OrderByDescending(child => child == account.CurrentChild).ToArray())
        {
            var unsent = progress.GetChildProgress(child.ID).GetUnsent();
            if (unsent.Count > 0)
            {
                _unsentTickets.DoubtTotal(child);
                await Upload(progress, unsent, child.ID);
                _unsentTickets.Keep(child, progress);
            }
            await PayBonus(child);
        }
        await TakeTotals();
    }

    /// <summary>
    /// The tickets from balloons are the child's on the device first. Each payment has a name, by which the server knows it
    /// again when only its answer was lost.
    /// </summary>
    private async Task PayBonus(IChild child)
    {
        while (await _unsentTickets.NextPayment(child) is { } payment)
        {
            _unsentTickets.DoubtTotal(child);
            (await _api.AddTickets(payment.Count, child: child.ID, name: payment.Name)).ThrowIfRefused();
            _unsentTickets.Paid(child, payment);
            AmplitudeService.LogEvent("Burst_Bubbles", ("count", $"{payment.Count}"));
            Logger.Log($"<color=blue><b>[Balloons]</b>Set {payment.Count} ticket from balloons for child!</color>");
        }
    }

    /// <summary>Another device may have been paid for the same game, or the account was read while this one was paid.</summary>
    private async Task TakeTotals()
    {
        foreach (var child in _user.Value?.Children.ToArray() ?? [])
        {
            var progress = _file.GetUserProgress(_user.Value!.ID);
            while (_unsentTickets.NeedsTotal(child, progress))
            {
                var before = child.Tickets;
                var answer = await _api.AddTickets(0, child: child.ID); // its answer is the total
                answer.ThrowIfRefused();
                // it may lack what the child has bought meanwhile, and an account read before may have come
                if (child.Tickets == before && _unsentTickets.NeedsTotal(child, progress))
                    _unsentTickets.TakeTotal(child, answer.Data);
            }
        }
    }

    /// <summary>
    /// The server takes an upload whole or not at all. A lesson that is gone from the programme must not hold back the
    /// results of all others, so after a refusal each lesson goes alone.
    /// </summary>
    private async Task Upload(UserProgress progress, IReadOnlyList<ProgressRecord> unsent, int child)
    {
        try
        {
            var answer = await _api.SaveProgress(ToUpload(unsent, child));
            answer.ThrowIfRefused();
            foreach (var record in unsent)
                record.Sent();
            await _file.StoreUserProgress(progress);
        }
        catch (RequestException e) when (e.IsRefused)
        {
            ProgressRecord[][] lessons = [.. unsent.GroupBy(record => record.OfLesson).Select(l => l.ToArray())];
            if (lessons.Length == 1)
                Logger.LogError($"[ProgressManagerService] Lesson {unsent[0].OfLesson} is refused: {e.Message}");
            else
            {
                foreach (var lesson in lessons)
                    await Upload(progress, lesson, child);
            }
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
}
