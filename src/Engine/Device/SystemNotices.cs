using Zorvishek.Engine.Storage;

namespace Zorvishek.Engine.Device;

/// <summary>A notice of the operating system, for a moment when the program may be in the background.</summary>
public sealed record SystemNotice(string Title, string Text)
{
    /// <summary>Local time: it stays "at five" when the clocks change.</summary>
    public required DateTime DeliveryTime { get; init; }

    /// <summary>Shown at the same time every week until it is cancelled.</summary>
    public bool Weekly { get; init; }

    /// <summary>Names of pictures of the program.</summary>
    public string SmallIcon { get; init; } = "";
    public string LargeIcon { get; init; } = "";
    public int? BadgeNumber { get; init; }
    public string Group { get; init; } = "";
    public int Id { get; init; }
}

/// <summary>Shows notices outside the program's window.</summary>
public interface INoticeBoard
{
    /// <summary>Main thread; must not hold it up.</summary>
    void Show(SystemNotice notice);
}

public interface ISystemNotices
{
    IReadOnlyList<SystemNotice> Pending { get; }

    /// <summary>Weekly notices also come while the program is closed.</summary>
    bool OutliveTheProgram { get; }

    event Action<SystemNotice>? Delivered;

    /// <summary>Its time passed while the program was closed.</summary>
    event Action<SystemNotice>? Expired;

    /// <returns>The notice with its id.</returns>
    SystemNotice Schedule(SystemNotice notice);
    void CancelAll();
}

/// <summary>
/// Keeps the schedule in a file of its own, so that it outlives the run. Weekly notices are handed to the system's
/// scheduler; where there is none, and for all others, the program is its own.
/// </summary>
public sealed class SystemNotices : ISystemNotices, IDisposable
{
    private static readonly TimeSpan LongestDelay = TimeSpan.FromMinutes(10);

    /// <summary>The time of day may jump, after the computer's sleep for one.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromMinutes(1);

    private readonly string _path;
    private readonly TimeProvider _clock;
    private readonly INoticeBoard _board;
    private readonly INoticeTimers? _timers;
    private readonly ITimer _timer;
    private readonly WriteQueue _writes = new(e =>
        ProgramLog.Write(LogKind.Error, $"The reminders could not be saved: {e.Message}")
    );
    private readonly List<SystemNotice> _pending;

    public SystemNotices(DataFolder folder, TimeProvider clock, INoticeBoard board, INoticeTimers? timers = null)
    {
        _path = folder.At("notices.json");
        _clock = clock;
        _board = board;
        _timers = timers;
        _pending = JsonFile.Read<List<SystemNotice>>(_path) ?? [];
        _timer = clock.CreateTimer(_ => ShowDue(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        WaitForNext();
    }

    public IReadOnlyList<SystemNotice> Pending => _pending;
    public bool OutliveTheProgram => _timers?.AreThere == true;

    public event Action<SystemNotice>? Delivered;
    public event Action<SystemNotice>? Expired;

    public SystemNotice Schedule(SystemNotice notice)
    {
        notice = notice with { Id = _pending.Select(p => p.Id).DefaultIfEmpty().Max() + 1 };
        _pending.Add(notice);
        Changed();
        return notice;
    }

    public void CancelAll()
    {
        _pending.Clear();
        Changed();
    }

    public void Dispose()
    {
        _timer.Dispose();
        _writes.Written.Wait();
    }

    private void ShowDue()
    {
        var now = _clock.GetUtcNow();
        var due = _pending.FindAll(n => Moment(n.DeliveryTime) <= now);
        if (due.Count == 0)
        {
            WaitForNext();
            return;
        }

        foreach (var notice in due)
        {
            _pending.Remove(notice);
            if (notice.Weekly)
                _pending.Add(notice with { DeliveryTime = NextWeek(notice.DeliveryTime, now) });

            var isShown = notice.Weekly && OutliveTheProgram;
            if (now - Moment(notice.DeliveryTime) > LongestDelay)
            {
                if (!isShown)
                    Expired?.Invoke(notice);
                continue;
            }
            if (!isShown)
                _board.Show(notice);
            Delivered?.Invoke(notice);
        }
        Changed();
    }

    private void Changed()
    {
        _timers?.Set([.. _pending.Where(notice => notice.Weekly)]);
        var content = JsonFile.ToBytes(_pending);
        _writes.Write(_path, () => content); // a family's reminders are many small changes, each flushed to the disk
        WaitForNext();
    }

    private void WaitForNext()
    {
        if (_pending.Count == 0)
        {
            _timer.Change(Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            return;
        }

        var wait = _pending.Min(n => Moment(n.DeliveryTime)) - _clock.GetUtcNow();
        var soon = TimeSpan.FromTicks(Math.Clamp(wait.Ticks, 0, LongestWait.Ticks));
        _timer.Change(soon, Timeout.InfiniteTimeSpan);
    }

    private DateTime NextWeek(DateTime last, DateTimeOffset now)
    {
        do last = last.AddDays(7);
        while (Moment(last) <= now);
        return last;
    }

    private DateTimeOffset Moment(DateTime local)
    {
        var time = DateTime.SpecifyKind(local, DateTimeKind.Unspecified);
        return new DateTimeOffset(time, _clock.LocalTimeZone.GetUtcOffset(time));
    }
}
