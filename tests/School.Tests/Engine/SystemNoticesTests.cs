using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Tests.Engine;

public sealed class SystemNoticesTests : INoticeBoard, IDisposable
{
    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("notices").FullName);
    private readonly List<string> _heard = [];
    private readonly Clock _clock = new();

    void INoticeBoard.Show(SystemNotice notice) => _heard.Add(notice.Text);

    public void Dispose() => TestFolder.Delete(_folder.FullPath);

    [Fact]
    public void WeeklyNoticesComeBackAndOthersDoNot()
    {
        using var notices = Start();
        Schedule(notices, "Зоя", inHours: 1, weekly: true);
        Schedule(notices, "один раз", inHours: 2);

        _clock.Advance(TimeSpan.FromDays(15));

        Assert.Equal(["Зоя", "один раз", "Зоя", "Зоя"], _heard);
        notices.CancelAll();
        _clock.Advance(TimeSpan.FromDays(15));
        Assert.Equal(4, _heard.Count);
    }

    [Fact]
    public void AComputerThatSleptForAWhileIsNoReasonToBeLate()
    {
        using var notices = Start();
        Schedule(notices, "Зоя", inHours: 5);
        var playing = _clock.GetTimestamp();

        _clock.SetUtcNow(_clock.GetUtcNow().AddHours(5)); // it sleeps, and the program with it
        _clock.Advance(TimeSpan.FromMinutes(1));

        Assert.Equal(["Зоя"], _heard);
        Assert.Equal(TimeSpan.FromMinutes(1), _clock.GetElapsedTime(playing));
    }

    [Fact]
    public void WhatPassedWhileTheProgramWasClosedIsNotShownLate()
    {
        using (var before = Start())
        {
            Schedule(before, "Зоя", inHours: 1, weekly: true);
            Schedule(before, "один раз", inHours: 1);
        }
        _clock.Advance(TimeSpan.FromDays(30));

        using var notices = Start();
        notices.Expired += notice => _heard.Add("expired: " + notice.Text);
        _clock.Advance(TimeSpan.FromDays(6));

        Assert.Equal(["expired: Зоя", "expired: один раз", "Зоя"], _heard);
    }

    /// <summary>Else it would come twice.</summary>
    [Fact]
    public void TheProgramIsSilentAboutWhatTheSystemShows()
    {
        var timers = Stub.Of<INoticeTimers>(("AreThere", true));
        using var notices = new SystemNotices(_folder, _clock, this, timers);
        Schedule(notices, "Зоя", inHours: 1, weekly: true);
        Schedule(notices, "один раз", inHours: 2);

        _clock.Advance(TimeSpan.FromDays(15));

        Assert.Equal(["один раз"], _heard);
    }

    private SystemNotices Start() => new(_folder, _clock, this);

    private void Schedule(SystemNotices notices, string text, int inHours, bool weekly = false) =>
        notices.Schedule(
            new SystemNotice("Скоро урок", text)
            {
                DeliveryTime = _clock.GetLocalNow().DateTime.AddHours(inHours),
                Weekly = weekly,
            }
        );
}
