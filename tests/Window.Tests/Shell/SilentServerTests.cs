using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>The server takes every request and answers none.</summary>
public sealed class SilentServerTests
{
    [Theory]
    [InlineData(false)] // once more
    [InlineData(true)] // without it
    public Task WhoWaitsBehindTheCurtainDecides(bool goesOn) =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                using var faults = new ServerFaults();
                var api = screen.Run.Get<ApiService>();
                var user = screen.Run.Get<ICurrentCoreGetter<IUser>>().Value!;
                if (goesOn)
                {
                    var device = screen.Run.Get<UsersContentLocalDataSaveLoader>();
                    device.GetWeekLocalData(desk.Child.CurrentCourse!, weekNum: 30)!.SetOffline(true);
                }
                var sibling = user.Children.First(child => child != desk.Child);
                api.Patience = TimeSpan.FromSeconds(1);
                desk.Server.Faults.Add(new() { Delay = TimeSpan.FromHours(1) });

                var choosing = user.SetCurrentChild(sibling.ID);
                desk.Pass(() => screen.Shows("_messageText"));
                Assert.Equal("Школа не отвечает", screen.Find<TextLabel>("_titleText").Text);
                Assert.Equal(goesOn, screen.Shows("_greenButtonAdditional")); // only with lessons on the device
                if (!goesOn)
                    desk.Server.Faults.Clear();
                screen.Click(goesOn ? "_greenButtonAdditional" : "_bigGreenButton");
                desk.Pass(() => choosing.IsCompleted);

                Assert.Same(sibling, desk.Child);
                Assert.False(screen.Run.Get<IFadeLogic>().IsClosed);
                Assert.Equal(!goesOn, api.IsNetworkAvailable);
                desk.Server.Faults.Clear();
                desk.Pass(() => screen.Run.Get<INetwork>().IsAvailable);
            }
        );
}
