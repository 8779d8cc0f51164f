/*
 * Checks what the user is told when the server goes away during a run, and what is left on the
 * screen when it returns. Each test goes through Play, which opens the whole shell with empty
 * scenes and a stubbed IOfflineController, then hands over the screen and the Network of that run.
 * The tests switch CutOff on this Network and step the clock by hand before they look at the
 * message. Which message is expected depends on the name of the open scene and on what the stub
 * says about downloaded material.
 */
using Autofac;
using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Tests;

namespace Zorvishek.Window.Tests;

public class ConnectErrorTests
{
    /// <summary>
    /// Makes the list of children non-empty while IsDownloaded stays false, which is the one
    /// difference between the two ZazoDuvaZado rows without a download.
    /// </summary>
    private static readonly ChildOfflineData s_otherChild = new(ChildID: 9, OfflineWeeks: [1]);

    /// <summary>
    /// The message is only the beginning of the expected text, and null means that no message may
    /// appear at all.
    /// </summary>
    [Theory]
    [InlineData("SplashScene", false, false, null)]
    [InlineData("MainMenu", false, false, "Сервер недоступен.")]
    [InlineData("MyRoom", false, false, "Сервер недоступен. Необходимо перезагрузить приложение.")]
    [InlineData("ZazoDuvaZado", true, false, "Сервер недоступен. Включён оффлайн режим.")]
    [InlineData("ZazoDuvaZado", false, true, "Отсутствует интернет-соединение.\nПроверить")]
    [InlineData("ZazoDuvaZado", false, false, "Сервер недоступен. Загруженных материалов")]
    [InlineData("AdminPanel", false, false, null)]
    public void TheMessageFitsThePlace(string scene, bool downloaded, bool otherChild, string? message) =>
        Play(
            scene,
            Stub.Of<IOfflineController>(
                ("IsDownloaded", downloaded),
                ("GetChildrenInfos", otherChild ? new List<ChildOfflineData> { s_otherChild } : [])
            ),
            (screen, network) =>
            {
                network.CutOff = true;
                screen.Step(seconds: 0.5);
                var text = screen.TryFind<TextLabel>("_messageText");
                // Presence is compared first, because for a null message the next check compares
                // two empty strings and would pass by itself.
                Assert.Equal(message is not null, text is not null);
                Assert.StartsWith(message ?? "", text?.Text ?? "");

                // the room has lost its server for good; everything else goes on by itself
                network.CutOff = false;
                screen.Step(seconds: 0.5);
                // Scenes that never showed a message pass here too, since for them it must still
                // be absent.
                Assert.Equal(scene == "MyRoom", screen.Shows("_messageText"));
            }
        );

    [Fact]
    public void TryingAgainAsksOnlyWhileTheNetworkIsAway() =>
        Play(
            "ZazoDuvaZado",
            Stub.Of<IOfflineController>(("GetChildrenInfos", new List<ChildOfflineData>())),
            (screen, network) =>
            {
                var loads = 0;
                // Subscribed with the scene already open, so only loads caused by the button are
                // counted.
                screen.Run.Scenes.Loaded += _ => loads++;
                network.CutOff = true;
                screen.Step(seconds: 0.5);

                screen.Click("_bigGreenButtonAdditional");
                // One try lasts between 4 and 6 seconds: after 4 the wheel still turns, and after
                // 2 more the message is back.
                screen.Step(seconds: 4);
                Assert.Equal(0, loads); // there would be nothing on it
                Assert.True(screen.Shows("basePanel")); // the wheel
                Assert.False(screen.Shows("_messageText"));
                screen.Step(seconds: 2);
                Assert.True(screen.Shows("_messageText"));

                screen.Click("_bigGreenButtonAdditional");
                screen.Step(seconds: 1);
                network.CutOff = false;
                // Sixty short steps instead of one long one, so that a message which flashes up
                // for a moment is caught. With the second before them they make 7 seconds, longer
                // than the failed try above took.
                for (var i = 0; i < 60; i++)
                {
                    screen.Step(seconds: 0.1);
                    Assert.False(screen.Shows("_messageText"));
                }
                Assert.Equal(1, loads);
                Assert.False(screen.Shows("basePanel"));
            }
        );

    [Fact]
    public void MaintenanceStaysUntilTheProgramEnds() =>
        Play(
            "ZazoDuvaZado",
            Stub.Of<IOfflineController>(),
            (screen, network) =>
            {
                // The wheel is never released here, so its absence at the end shows that the
                // maintenance message removed it or kept it hidden.
                screen.Run.Get<ILoadWheel>().ShowLoadWheel();
                screen.Run.Get<IServerErrorPopUp>().ShowServerError();
                network.CutOff = true;
                screen.Step(seconds: 0.5);
                network.CutOff = false;
                // An ordinary pop-up goes away when the program is paused; this one has to outlast
                // that as well as the network's return.
                screen.Run.Pause();
                screen.Run.Resume();
                screen.Step(seconds: 0.5);

                Assert.Equal("Технические работы", screen.Find<TextLabel>("_titleText").Text);
                Assert.True(screen.Shows("_messageText"));
                Assert.False(screen.Shows("basePanel"));
            }
        );

    private static void Play(string scene, IOfflineController offline, Action<ScreenDriver, Network> test) =>
        WholeShell.Run(
            scene,
            screen => test(screen, screen.Run.Get<Network>()),
            services =>
            {
                services.RegisterInstance(offline);
                services.RegisterModule<EmptyScenes>();
            }
        );

    /// <summary>A module, so that its scenes come after the program's own and take their places.</summary>
    private sealed class EmptyScenes : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            // Every name in SceneNames gets a scene that registers nothing, so the tests see the
            // shell's own messages without any scene's widgets or services.
            foreach (var name in Enum.GetNames<SceneNames>())
                builder.RegisterScene<EmptyScene>(name);
        }
    }

    private sealed class EmptyScene : Module;
}
