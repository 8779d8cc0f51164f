using System.Globalization;

namespace Zorvishek.School.WorkDesk;

/// <summary>Measures how long the child waits between the door and its room.</summary>
public sealed class RoomLoadingTime(TimeProvider clock)
{
    private DateTimeOffset? _start;

    public void StartLoadingTime() => _start = clock.GetUtcNow();

    /// <summary>In seconds.</summary>
    public string StopAndGetLoadingTime()
    {
        var seconds = _start is { } start ? Math.Round(Math.Max(0, (clock.GetUtcNow() - start).TotalSeconds), 2) : 0;
        _start = null;
        return seconds.ToString(CultureInfo.InvariantCulture);
    }
}
