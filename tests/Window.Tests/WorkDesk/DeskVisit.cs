using Autofac;
using Zorvishek.Backend;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

/// <summary>The desk in the whole program: a signed-in family, nine weeks of lessons and the real server.</summary>
internal sealed class DeskVisit
{
    private DeskVisit(ScreenDriver screen, LocalBackend server)
    {
        Screen = screen;
        Server = server;
    }

    public ScreenDriver Screen { get; }
    public LocalBackend Server { get; }
    public Network Network => Screen.Run.Get<Network>();
    public IUser User => Screen.Run.Get<ICurrentCoreGetter<IUser>>().Value!;
    public SwipeScreens Pager => Screen.Get<SwipeScreens>();
    public ICourse Course => User.CurrentChild!.CurrentCourse!;

    /// <param name="prepare">May change the school's file before the program asks for anything.</param>
    public static async Task Play(
        string[] children,
        Action<DeskVisit> test,
        Action<string>? prepare = null,
        Action<ContainerBuilder>? services = null
    )
    {
        var folder = Directory.CreateTempSubdirectory("desk").FullName;
        var school = Path.Combine(folder, "school");
        await using (var server = await LocalBackend.Start(new() { DataFolder = school, SampleFolder = "" }))
        {
            TestProgramme.Write(school);
            prepare?.Invoke(school);
            ScreenTest.Run(
                "Start",
                screen =>
                {
                    var visit = new DeskVisit(screen, server);
                    visit.SignIn(children);
                    test(visit);
                },
                builder =>
                {
                    builder.RegisterModule(new SchoolInstaller(new DataFolder(folder), DeviceProfile.Tablet));
                    builder.RegisterScene<EmptyScene>("Start");
                    var settings = ApiSettings.Load(Assets.At("settings"));
                    settings.ServerUrl = server.Address.GetLeftPart(UriPartial.Authority);
                    builder.RegisterInstance(settings);
                    services?.Invoke(builder);
                }
            );
        }
        TestFolder.Delete(folder);
    }

    public void Open() => Wait(Screen.Run.Scenes.Load("ZazoDuvaZado"));

    /// <summary>Taps a child's picture and waits until its road can be played.</summary>
    public void Choose(string child)
    {
        var id = User.Children.Find(c => c.Name == child)!.ID;
        Screen.Until(() => Screen.Shows($"child-{id}"));
        Screen.Click($"child-{id}");
        Screen.Until(() => User.CurrentChild?.ID == id);
        UntilRoad();
    }

    /// <summary>On the server, as if another device had done it.</summary>
    public void Win(string child, int week, int place, int games)
    {
        var api = Screen.Run.Get<ApiService>();
        var (id, lesson) = (User.Children.Find(c => c.Name == child)!.ID, TestProgramme.Lesson(week, place));
        Wait(api.SetCurrentChild(id));
        for (var game = 0; game < games; game++)
        {
            var won = new MiniGameStatus { WasCompleted = 1, TimesPlayed = 1 };
            Wait(api.StoreCompletedGame(place, game, lesson, won, id, successful: true, description: ""));
        }
        if (games == StopNode.MostStars)
            Wait(api.StoreCompletedLesson(place, id, lesson));
    }

    /// <summary>An error that the parent has read.</summary>
    public void CloseMessage()
    {
        Screen.Step(seconds: 1.5);
        Screen.Click("_orangeButton");
        Screen.Step(seconds: 0.5);
    }

    public void UntilRoad()
    {
        Screen.Until(() =>
            User.CurrentChild?.CurrentCourse?.RabbitLesson is not null
            && Screen.Shows("weekID")
            && !Screen.Run.Get<IFadeLogic>().IsClosed
        );
        Screen.Step(seconds: 1.5); // the curtain
    }

    public T Wait<T>(Task<T> work) => Screen.Wait(work);

    private void SignIn(string[] children)
    {
        var (api, session) = (Screen.Run.Get<ApiService>(), Screen.Run.Get<IApiLoginService>());
        var device = new SignInDevice("token", "Linux", "6", "Desk");
        Wait(api.Register("anna@example.org", "secret99", "secret99", "Анна", null, device));
        Wait(session.LogIn("anna@example.org", "secret99"));
        var birthday = DateTime.Now.AddYears(-5).AddDays(-9).ToString("yyyy-MM-dd");
        foreach (var child in children)
            Wait(api.ChildAdd(child, "fox", birthday, remindAboutLessons: false));
        foreach (var child in Wait(api.GetUser())!.Data!.Children)
        {
            // hints would let the test touch nothing else
            Wait(api.SetCurrentChild(child.Id));
            Wait(api.SetHintsAsShowed());
        }
        Wait(session.GetProfile());
    }

    private sealed class EmptyScene : Module;
}
