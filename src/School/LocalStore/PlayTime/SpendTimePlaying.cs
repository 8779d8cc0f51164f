/*
 * Counts a run in whole seconds from a timestamp and adds them to a total per child in the
 * settings, from which the reports are made. A new child or a resumed device tries to start a run,
 * a pause ends it, and a timer brings the total up to date each minute in between. Starting and
 * stopping queue a report behind the one in Report, and only an accepted report lowers the total.
 */
using System.Globalization;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Measures how long the current child stays on the desk and in its room, and reports it. Seconds stay on the device
/// until the server has taken them.
/// </summary>
public sealed class SpendTimePlaying : IDisposable
{
    private static readonly TimeSpan s_minute = TimeSpan.FromMinutes(1);

    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly Func<string> _activeScene;
    private readonly ApiService _api;
    private readonly ISettings _settings;
    private readonly IDevice _device;
    private readonly TimeProvider _time;

    private readonly ITimer _eachMinute;
    /// <summary>
    /// Null while nothing is measured. It is a timestamp of _time, not a date, so only _time can
    /// turn it into seconds.
    /// </summary>
    private long? _start;

    /// <summary>Seconds since the start that are on the device already.</summary>
    private int _kept;

    public SpendTimePlaying(
        ICurrentCoreGetter<IChild> currentChild,
        Func<string> activeScene,
        ApiService api,
        ISettings settings,
        IDevice device,
        TimeProvider time
    )
    {
        _currentChild = currentChild;
        _activeScene = activeScene;
        _api = api;
        _settings = settings;
        _device = device;
        _time = time;
        currentChild.ValueChanged += StartSpentTimeCounter;
        device.Paused += OnPaused;
        device.Resumed += StartSpentTimeCounter;
        device.Quitting += OnQuitting;
        // a killed program tells nobody that it ends
        _eachMinute = time.CreateTimer(_ => KeepRunning(), null, s_minute, s_minute);
    }

    /// <summary>The last one. Each waits for the one before: what is on its way must not be sent again.</summary>
    public Task Report { get; private set; } = Task.CompletedTask;

    public void StartSpentTimeCounter()
    {
        if (_currentChild.Value is not { } child || !(IsIn(SceneNames.ZazoDuvaZado) || IsIn(SceneNames.MyRoom)))
            return;
        // A run goes on in the room; on the desk it begins anew.
        if (_start is not null && IsIn(SceneNames.MyRoom))
            return;

        // Sends what earlier runs left in the settings, such as seconds whose report failed.
        SentSpentTimeToServer(child.ID);
        _start = _time.GetTimestamp();
        _kept = 0;
        Logger.Log($"<color=yellow><b>[Child {child.ID}]</b> STOPWATCH STARTED</color>");
    }

    /// <param name="afterTimeSendAction">Runs once the report is on its way, not answered.</param>
    public void StopSpentTimeCounter(Action? afterTimeSendAction = null)
    {
        if (_start is not null)
            Stop();
        afterTimeSendAction?.Invoke();
    }

    public void Dispose()
    {
        _currentChild.ValueChanged -= StartSpentTimeCounter;
        _device.Paused -= OnPaused;
        _device.Resumed -= StartSpentTimeCounter;
        _device.Quitting -= OnQuitting;
        _eachMinute.Dispose();
    }

    private static string KeyOf(int childId) => childId.ToString(CultureInfo.InvariantCulture) + "_cache_time_key";

    private bool IsIn(SceneNames scene) => _activeScene() == scene.GetDescription();

    private void Stop()
    {
        if (_currentChild.Value is not { } child)
        {
            // Without a child there is no key to keep the seconds under, so the run is dropped.
            _start = null;
            Logger.Log("<color=red>Cannot send spent time bacause child is NULL!</color>");
            return;
        }

        // Must come before the reset, as Keep counts from _start, and before the report, which
        // reads the total from the settings.
        var seconds = Keep(child.ID);
        _start = null;
        Logger.Log(
            $"<color=yellow><b>[Child {child.ID}]</b> STOPWATCH STOPPED, Elapsed time is {seconds} seconds</color>"
        );
        SentSpentTimeToServer(child.ID);
    }

    private void OnPaused() => StopSpentTimeCounter();

    /// <summary>Nothing is sent any more: the next start reports it.</summary>
    private void OnQuitting()
    {
        KeepRunning();
        _start = null;
    }

    private void KeepRunning()
    {
        if (_start is not null && _currentChild.Value is { } child)
            Keep(child.ID);
    }

    /// <summary>
    /// Needs a run, so callers check _start first. Fractions are cut off but not lost, as each call
    /// counts from the start again.
    /// </summary>
    private int Keep(int childId)
    {
        var seconds = (int)_time.GetElapsedTime(_start!.Value).TotalSeconds;
        // Adds only what is new: kept at 60 seconds and again at 95, a run adds 60 and then 35.
        _settings.Set(KeyOf(childId), _settings.GetInt(KeyOf(childId)) + seconds - _kept);
        _kept = seconds;
        return seconds;
    }

    private void SentSpentTimeToServer(int childId)
    {
        Report = SendAfter(Report, childId);
        Report.Unawaited();
    }

    private async Task SendAfter(Task earlier, int childId)
    {
        await earlier.Ended();
        // Read only after the earlier report has ended, when its seconds are already taken off.
        var seconds = _settings.GetInt(KeyOf(childId));
        if (seconds <= 0)
            return;

        try
        {
            (await _api.AddSpentTime(seconds, childId)).ThrowIfRefused();
            // Takes off what was sent instead of writing 0, as the timer may have added more
            // meanwhile: 95 sent and 60 added leave 60.
            _settings.Set(KeyOf(childId), _settings.GetInt(KeyOf(childId)) - seconds);
            Logger.Log($"<color=green><b>[Child {childId}]</b> TIME WAS SEND</color>");
        }
        catch (RequestException)
        {
            // The total is untouched, so the next report includes these seconds.
            Logger.Log(
                $"<color=yellow><b>[Child {childId}]</b> TIME WASN'T SENT IT WILL BE CACHED AND SENT LATER</color>"
            );
        }
    }
}
