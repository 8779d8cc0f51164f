/*
 * Starts the school program against a local server and checks what a later start still knows. The
 * tests bring the server up first and then call Start, which gives ScreenTest.Run the installers,
 * an empty first scene and settings that point at that server. Two calls of Start in one test
 * stand for two launches of the program: what the second finds comes from the data folder and the
 * server. Dispose deletes the folder when the test is over.
 */
using Autofac;
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>The program as it is started, with all its services, against the real server.</summary>
public sealed class WholeProgramTests : IDisposable
{
    /// <summary>
    /// The server and the program both keep their data under this path, so it has to outlive the
    /// first Start of a test. xUnit makes a new instance for each test case, so the two cases of a
    /// theory do not see each other's files.
    /// </summary>
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("program");

    public void Dispose() => TestFolder.Delete(_folder.FullName);

    [Fact]
    public async Task AParentSignsInAndTheNextStartOpensTheDesk()
    {
        await using var server = await SampleSchool.Start(new() { DataFolder = _folder.FullName });

        Start(
            server,
            screen =>
            {
                var api = screen.Run.Get<ApiService>();
                screen.Wait(
                    api.Register(
                        "anna@example.org",
                        "secret99",
                        "secret99",
                        "Анна",
                        null,
                        new("token", "Linux", "6", "Desk")
                    )
                );
                // The login comes before ChildAdd, which is given the child's data and no parent.
                var session = screen.Run.Get<IApiLoginService>();
                Assert.True(screen.Wait(session.LogIn("anna@example.org", "secret99")).Success);
                screen.Wait(api.ChildAdd("Маша", "cat", "2021-05-01", remindAboutLessons: true));
                // The profile is fetched after the child was added and before SaveData, since the
                // next start has to show Маша without another login.
                Assert.True(screen.Wait(session.GetProfile()).Success);
                screen.Run.Get<AutoLogInService>().SaveData();
            }
        );

        Start(
            server,
            screen =>
            {
                // The callback is the way taken when nobody is signed in, so reaching it fails the
                // test. The result is dropped because the next line waits for the outcome itself,
                // the desk's scene.
                _ = screen.Run.Get<AutoLogInService>().CheckLoginAtSplashScene(() => Assert.Fail("Not signed in."));
                screen.Until(() => screen.Run.Scenes.ActiveName == "ZazoDuvaZado");
                var user = screen.Get<ICurrentCoreGetter<IUser>>().Value!;
                Assert.Equal("Маша", user.Children[0].Name);

                screen.Wait(user.SetCurrentChild(user.Children[0].ID));
                // Waiting for SetCurrentChild is not enough: the course and its RabbitLesson may
                // still be null then, and the lines below use both without a check.
                screen.Until(() => user.CurrentChild?.CurrentCourse?.RabbitLesson is not null);
                var course = user.CurrentChild!.CurrentCourse!;
                screen.Wait(course.SetCurrentWeekAndLesson(course.RabbitLesson!));
                // Same compares references, so the current lesson must be the very object that the
                // course holds, not an equal one.
                Assert.Same(course.RabbitLesson, screen.Get<ICurrentCoreGetter<ILesson>>().Value);
            }
        );
    }

    /// <summary>A hotel's network, a crash: the family is known, and its lessons may lie here.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task AFailingServerCanBeDoneWithout(bool hasLessons)
    {
        await using var server = await SampleSchool.Start(new() { DataFolder = _folder.FullName });
        Start(
            server,
            screen =>
            {
                var session = screen.Run.Get<IApiLoginService>();
                Assert.True(screen.Wait(session.LogIn("parent@example.test", "zorvishek")).Success);
                Assert.True(screen.Wait(session.GetProfile()).Success);
                screen.Run.Get<AutoLogInService>().SaveData();
                var user = screen.Run.Get<ICurrentCoreGetter<IUser>>().Value!;
                screen.Wait(user.SetCurrentChild(user.Children[0].ID));
                // Without lessons the first run ends here: the family is saved, but no week is
                // marked for use offline.
                if (!hasLessons)
                    return;
                var device = screen.Run.Get<UsersContentLocalDataSaveLoader>();
                device.GetWeekLocalData(user.CurrentChild!.CurrentCourse!, weekNum: 1)!.SetOffline(true);
                device.Update();
            }
        );

        // Added only after the first run has signed in and saved, so the failure is met by the
        // second run alone.
        server.Faults.Add(new() { Status = 500 });
        Start(
            server,
            screen =>
            {
                using var faults = new ServerFaults();
                var isInMenu = false;
                _ = screen.Run.Get<AutoLogInService>().CheckLoginAtSplashScene(() => isInMenu = true);
                screen.Until(() => screen.Shows("_messageText"));
                Assert.Equal("Школа не отвечает", screen.Find<TextLabel>("_titleText").Text);
                Assert.Equal(hasLessons, screen.Shows("_greenButtonAdditional"));
                // Gives the callback time to come, or to stay away, before the flag is read.
                screen.Step(seconds: 0.5);
                // With lessons the menu callback must not have run: isInMenu is false, and !false
                // equals hasLessons. Without them it must have run, and !true equals false.
                Assert.Equal(hasLessons, !isInMenu);
                // The message has to outlast a pause and a resume, because one of its buttons is
                // clicked afterwards.
                screen.Run.Pause(); // somebody looks after the network
                screen.Step();
                screen.Run.Resume();
                screen.Step(seconds: 0.5);
                // Without lessons the way on is to try again, which needs a server that answers.
                // With lessons the fault stays, and the additional button must reach the desk all
                // the same.
                if (!hasLessons)
                    server.Faults.Clear();
                screen.Click(hasLessons ? "_greenButtonAdditional" : "_bigGreenButton");
                screen.Until(() => screen.Run.Scenes.ActiveName == "ZazoDuvaZado");
            }
        );
    }

    [Fact]
    public async Task AClosedServerIsSaidAtTheStart()
    {
        await using var server = await SampleSchool.Start(new() { DataFolder = _folder.FullName });
        // A 503 gets a title of its own, unlike the 500 in the test above. Nobody signs in and
        // nothing is called on the screen: the message has to come up by itself.
        server.Faults.Add(new() { Status = 503 });

        Start(
            server,
            screen =>
            {
                screen.Until(() => screen.Shows("_messageText"));
                Assert.Equal("Технические работы", screen.Find<TextLabel>("_titleText").Text);
            }
        );
    }

    private void Start(LocalBackend server, Action<ScreenDriver> test) =>
        ScreenTest.Run(
            "Start",
            test,
            services =>
            {
                // Built anew for each start over the same folder, so only what was written to disk
                // carries over.
                services.RegisterModule(new SchoolInstaller(new DataFolder(_folder.FullName), DeviceProfile.Tablet));
                services.RegisterScene<EmptyScene>("Start");
                var settings = ApiSettings.Load(Assets.At("settings"));
                // Keeps scheme, host and port and drops the path.
                settings.ServerUrl = server.Address.GetLeftPart(UriPartial.Authority);
                // Comes after the module, as Autofac resolves a type to its latest registration.
                services.RegisterInstance(settings);
            }
        );

    private sealed class EmptyScene : Module;
}
