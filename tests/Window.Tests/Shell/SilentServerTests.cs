using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>The server takes every request and answers none, or fails otherwise.</summary>
public sealed class SilentServerTests
{
    private const int CheckVersion = 15;

    public static TheoryData<string, Fault> Failures =>
        new()
        {
            {
                "silence",
                new() { Delay = TimeSpan.FromHours(1) }
            },
            {
                "crash",
                new() { Status = 500 }
            },
            {
                "no connection",
                new() { Drop = true }
            },
        };

    [Theory]
    [MemberData(nameof(Failures))]
    public Task WhoWaitsBehindTheCurtainGoesOnWithoutIt(string what, Fault fault) =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                using var faults = new ServerFaults();
                var api = screen.Run.Get<ApiService>();
                var device = screen.Run.Get<UsersContentLocalDataSaveLoader>();
                device.GetWeekLocalData(desk.Child.CurrentCourse!, weekNum: 30)!.SetOffline(true);
                var sibling = Sibling(screen, desk);
                var choosing = ChooseWhile(fault, screen, desk, sibling);
                screen.Click("_greenButtonAdditional");
                desk.Pass(() => choosing.IsCompleted);

                Assert.Same(sibling, desk.Child);
                Assert.False(screen.Run.Get<IFadeLogic>().IsClosed, what);
                var looks = desk.Server.RequestLog.Of(CheckVersion).Count;
                desk.Pass(() => desk.Server.RequestLog.Of(CheckVersion).Count > looks + 1);
                Assert.False(api.IsNetworkAvailable); // a server that fails is not back
                Assert.False(screen.Shows("_messageText")); // who has chosen so need not hear it again
                desk.Server.Faults.Clear();
                desk.Pass(() => api.IsNetworkAvailable);
            }
        );

    [Theory]
    [InlineData(null, "Школа не отвечает")]
    [InlineData(507, "На диске нет места")]
    public Task WithoutLessonsOnTheDeviceItCanOnlyBeAskedOnceMore(int? status, string told) =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                var sibling = Sibling(screen, desk);
                var fault = new Fault
                {
                    Status = status,
                    Delay = status is null ? TimeSpan.FromHours(1) : TimeSpan.Zero,
                };
                var choosing = ChooseWhile(fault, screen, desk, sibling, told);
                Assert.False(screen.Shows("_greenButtonAdditional"));
                desk.Server.Faults.Clear();
                screen.Run.Get<ApiService>().Patience = SilenceWatch.Patience;
                screen.Click("_bigGreenButton");
                desk.Pass(() => choosing.IsCompleted);

                Assert.Same(sibling, desk.Child);
                Assert.True(screen.Run.Get<ApiService>().IsNetworkAvailable);
            }
        );

    /// <summary>It opens without what finds no room, and the child would be asked before each one.</summary>
    [Fact]
    public Task AFullDiskKeepsNobodyFromAGame() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                var comes = new TaskCompletionSource();
                desk.OpenLesson(0);
                desk.Server.Faults.Add(new() { Key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW, Until = comes.Task });
                desk.TapGame(0);
                desk.Pass(() => screen.Run.Get<IWeekPreloadController>().IsPreparingGame);
                Assert.True(screen.Run.Get<ApiService>().OnFullDisk!().IsCompleted);
                comes.SetResult();
                desk.WaitForGame(0);
            }
        );

    private static IChild Sibling(ScreenDriver screen, PlayedDesk desk) =>
        screen.Run.Get<ICurrentCoreGetter<IUser>>().Value!.Children.First(child => child != desk.Child);

    private static Task ChooseWhile(
        Fault fault,
        ScreenDriver screen,
        PlayedDesk desk,
        IChild child,
        string told = "Школа не отвечает"
    )
    {
        screen.Run.Get<ApiService>().Patience = TimeSpan.FromSeconds(3);
        desk.Server.Faults.Add(fault);
        var choosing = screen.Run.Get<ICurrentCoreGetter<IUser>>().Value!.SetCurrentChild(child.ID);
        desk.Pass(() => screen.Shows("_messageText"));
        Assert.Equal(told, screen.Find<TextLabel>("_titleText").Text);
        return choosing;
    }
}
