/*
 * Checks that the hand-moved clock bears timers made on other threads while it moves, and that
 * timers fire in the order of their times. Time passes for them through Advance alone.
 */
using Xunit;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Tests;

public class ClockTests
{
    [Fact]
    public async Task WorkersMayWaitWhileTheClockMoves()
    {
        var clock = new Clock();
        var waits = Enumerable
            .Range(0, 8)
            .Select(_ =>
                Task.Run(async () =>
                {
                    for (var i = 0; i < 200; i++)
                        await Task.Delay(TimeSpan.FromMilliseconds(i % 7), clock);
                })
            )
            .ToArray();
        var all = Task.WhenAll(waits);
        // Waits are 0 to 6 ms long and new ones start between the moves, so the clock must go on
        // until all are over.
        while (!all.IsCompleted)
        {
            clock.Advance(TimeSpan.FromMilliseconds(5));
            await Task.Yield();
        }
        await all;
    }

    [Fact]
    public void WaitsEndInTheOrderOfTheirTimes()
    {
        var clock = new Clock();
        List<string> log = [];
        using var late = clock.CreateTimer(
            _ => log.Add("late"),
            null,
            TimeSpan.FromSeconds(3),
            Timeout.InfiniteTimeSpan
        );
        using var often = clock.CreateTimer(
            _ => log.Add($"{clock.GetUtcNow().Second}"),
            null,
            TimeSpan.FromSeconds(1),
            TimeSpan.FromSeconds(2)
        );
        // One move passes four firings. At 3 s both are due and "late", created first, leads; the
        // seconds logged show that the clock stands at each firing's own time, not at 5.5.
        clock.Advance(TimeSpan.FromSeconds(5.5));
        Assert.Equal(["1", "late", "3", "5"], log);
    }
}
