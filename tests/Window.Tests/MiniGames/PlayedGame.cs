using Autofac;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.Video;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests;
using Zorvishek.School.Tests.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>A lesson of one game in the real window: opened from the lesson, played by the pointer.</summary>
internal sealed class PlayedGame
{
    private readonly ScreenDriver _screen;
    private readonly Lesson _lesson;
    private readonly bool _isAdmin;

    private PlayedGame(ScreenDriver screen, MiniGame game, Lesson lesson, Surroundings around, bool isAdmin) =>
        (_screen, Game, _lesson, Around, _isAdmin) = (screen, game, lesson, around, isAdmin);

    public MiniGame Game { get; }
    public Surroundings Around { get; }
    public Stage Stage => _screen.Get<Stage>();

    /// <summary>The results that the game told.</summary>
    public List<bool> Ended { get; } = [];

    /// <param name="isAdmin">The content editor runs it as its preview.</param>
    public static void Run(
        MiniGame game,
        Action<ScreenDriver, PlayedGame> test,
        Action<ContainerBuilder>? services = null,
        bool isAdmin = false
    )
    {
        game.ID = 11;
        var lesson = new Lesson(1) { MiniGames = [new MiniGame(11)], CompletedGames = [0] };
        var around = new Surroundings(lesson, game);
        ScreenTest.Run(
            "Desk",
            screen =>
            {
                screen.Run.Get<RecordServices>().Fill(lesson);
                var play = new PlayedGame(screen, game, lesson, around, isAdmin);
                play.Open();
                test(screen, play);
            },
            builder =>
            {
                around.Register(builder);
                services?.Invoke(builder);
            }
        );
    }

    public void Open()
    {
        _ = _isAdmin
            ? _screen.Run.Get<GameOpening>().OpenAlone(() => Task.FromResult<MiniGame?>(Game), isAdmin: true)
            : _lesson.SetCurrentMiniGame(_lesson.MiniGames[0]);
        _screen.Until(Game.IsPlaying);
        Game.Ended += Ended.Add;
        _screen.Step(seconds: 1); // until everything lies in its place
    }

    public void Tap(Node node) => _screen.Click(Stage.ToScreen(node.WorldPlace).ToPoint());

    /// <summary>Also gives the game time to begin its task again.</summary>
    public void LetNarratorEnd()
    {
        Around.Narrator.End();
        _screen.Step(seconds: 1);
    }

    /// <summary>What the program gives a lesson, without a server, a voice or a curtain.</summary>
    internal sealed class Surroundings(Lesson lesson, params IEnumerable<MiniGame> stored)
    {
        public PlayedLesson.ProgressStore Progress { get; } = new();
        public PlayedLesson.Speaker Narrator { get; } = new();
        public PlayedLesson.Messages Messages { get; } = new();
        public PlayedLesson.CurrentObjects Current { get; } = new(lesson);

        public void Register(ContainerBuilder builder)
        {
            builder.RegisterModule<LessonsInstaller>();
            builder.RegisterModule<GamesInstaller>();
            builder.RegisterType<CrashReports>().SingleInstance();
            builder.RegisterScene<EmptyDesk>("Desk");
            builder.RegisterType<RecordServices>().SingleInstance();
            builder.RegisterInstance(new RecordClasses(typeof(MiniGame).Assembly));
            builder.RegisterInstance(Progress).AsImplementedInterfaces();
            builder.RegisterInstance(Narrator).AsImplementedInterfaces();
            builder.RegisterInstance(Current).AsImplementedInterfaces();
            builder.RegisterInstance(Messages).AsImplementedInterfaces();
            builder.RegisterInstance(new PlayedLesson.ContentStore(stored)).AsImplementedInterfaces();
            builder.Register<ApiService>(_ => throw new InvalidOperationException("There is no server here."));
            builder.Register<ContentDataRepository>(_ => throw new IOException("There is no server here."));
            builder.Register<VideoPlayer>(_ => throw new InvalidOperationException("There are no videos here."));
            builder.RegisterType<OpenCurtain>().AsImplementedInterfaces().SingleInstance();
            builder.RegisterInstance(Stub.Of<INetwork>(("IsAvailable", true)));
            builder.RegisterInstance(Stub.Of<IRoadEnd>());
            builder.RegisterInstance(Stub.Of<ISettings>(("GetText", "")));
        }
    }

    private sealed class EmptyDesk : Module;

    private sealed class OpenCurtain(Scenes scenes) : IFadeLogic
    {
        public string? PreviousSceneName => null;
        public bool IsClosed => false;

        public async Task<bool> LoadLevel(string sceneName, bool additive, bool animated)
        {
            await scenes.LoadOver(sceneName);
            return true;
        }

        public IDisposable FadeIn() => new Holds(() => { }, () => { }).Take();

        public Task<IDisposable> FadeInAsync() => Task.FromResult(FadeIn());

        public void HideInstantly() { }
    }
}
