/*
 * Hosts one lesson for a test: the lesson and game services run in an Autofac container, while
 * scenes, progress, sound, content, messages and the current objects are played by the nested
 * classes. Time stands still until the test moves it: Open starts a game, Frame runs queued work
 * and LetNarratorEnd finishes a speech. The nested classes write down much of what they are asked
 * to do, and switches such as Slow and IsBroken produce delays and failures. Create and dispose of
 * it on the same thread, because Dispose puts back the synchronization context that was current at
 * the start.
 */
using Autofac;
using Zorvishek.Engine.Frames;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Tests.Programme;

/// <summary>A lesson on the table: everything around it is there, but a narrator speaks until he is told to end.</summary>
internal sealed class PlayedLesson : IDisposable
{
    /// <summary>
    /// A field initializer runs before the constructor body, so this is the context from before
    /// Adopt.
    /// </summary>
    private readonly SynchronizationContext? _before = SynchronizationContext.Current;
    private readonly MainThread _mainThread = new();
    private readonly FrameTimes _frames = new();
    private readonly IContainer _services;

    /// <summary>
    /// The stored games are those that can be fetched, whatever games the lesson lists; with none
    /// given, each fetch finds nothing. Scenes, Progress, Narrator and Screens exist before this
    /// body runs, while Content and Current need its arguments.
    /// </summary>
    public PlayedLesson(Lesson lesson, params IEnumerable<MiniGame> stored)
    {
        _mainThread.Adopt();
        Lesson = lesson;
        Content = new(stored);
        var builder = new ContainerBuilder();
        builder.RegisterInstance(_frames);
        builder.RegisterInstance(new Clock());
        builder.RegisterModule<GamesInstaller>();
        builder.RegisterType<MiniGameDataStorage>().SingleInstance();
        builder.RegisterInstance(new RecordClasses(typeof(MiniGame).Assembly));
        // Registers the object under each interface it implements, so the services work on the
        // same instance that the test inspects.
        builder.RegisterInstance(Scenes).AsImplementedInterfaces();
        builder.RegisterInstance(Progress).AsImplementedInterfaces();
        builder.RegisterInstance(Narrator).AsImplementedInterfaces();
        builder.RegisterInstance(Content).AsImplementedInterfaces();
        builder.RegisterInstance(Screens).AsImplementedInterfaces();
        builder.RegisterInstance(Current = new(lesson)).AsImplementedInterfaces();
        builder.RegisterType<RecordServices>().SingleInstance();
        builder.RegisterType<GameOpening>().SingleInstance();
        builder.RegisterType<GameServices>().SingleInstance();
        builder.RegisterType<LessonServices>().SingleInstance();
        _services = builder.Build();
        // The test made the lesson itself, outside the container, so it is filled here, once Build
        // has made the services available.
        _services.Resolve<RecordServices>().Fill(lesson);
    }

    public Lesson Lesson { get; }
    public GameScenes Scenes { get; } = new();
    public ProgressStore Progress { get; } = new();
    public Speaker Narrator { get; } = new();
    public ContentStore Content { get; }
    public Messages Screens { get; } = new();
    public CurrentObjects Current { get; }

    /// <summary>Opens a game as the lesson window does and waits until its scene is there.</summary>
    public MiniGame Open(int index)
    {
        // The task is dropped, so the test doesn't see an exception from it here. If no game could
        // be opened, CurrentMiniGame can be null; the cast lets null through, and the caller must
        // expect it.
        _ = Lesson.SetCurrentMiniGame(Lesson.MiniGames[index]);
        Frame();
        return (MiniGame)Lesson.CurrentMiniGame!;
    }

    /// <summary>
    /// Runs the queue twice: first what was waiting, then what ReleaseNextFrame has added, so code
    /// that awaits the next frame goes on within the same call. A frame lasts a sixtieth of a
    /// second for the program, whatever the real time.
    /// </summary>
    public void Frame()
    {
        _frames.Begin(1 / 60f);
        _mainThread.RunQueued();
        _frames.ReleaseNextFrame();
        _mainThread.RunQueued();
    }

    /// <summary>For what workers do.</summary>
    public void Until(Func<bool> condition)
    {
        // SpinUntil calls the delegate on the calling thread, so frames go on there while workers
        // finish. The condition is read after a frame, so at least one passes even if it already
        // holds.
        var isDone = SpinWait.SpinUntil(
            () =>
            {
                Frame();
                return condition();
            },
            TimeSpan.FromMinutes(1)
        );
        if (!isDone)
            throw new TimeoutException("Waited a minute in vain.");
    }

    /// <summary>
    /// The frame runs what the speech's callback has queued, so a test can check the outcome
    /// straight after this call.
    /// </summary>
    public void LetNarratorEnd()
    {
        Narrator.End();
        Frame();
    }

    public void Dispose()
    {
        _services.Dispose();
        SynchronizationContext.SetSynchronizationContext(_before);
    }

    internal sealed class GameScenes : IFadeLogic, IGameScenes
    {
        /// <summary>
        /// The two callbacks do nothing, because tests only ask whether a hold is still out:
        /// IsClosed stays true until the holds from FadeIn are released or HideInstantly frees
        /// them.
        /// </summary>
        private readonly Holds _curtain = new(() => { }, () => { });

        public List<string> Open { get; } = [];
        public int Loads { get; private set; }
        public bool IsBroken { get; set; }
        public bool IsClosed => _curtain.Any;
        public string? PreviousSceneName => null;

        /// <summary>
        /// Counts the attempt before looking at IsBroken, so Loads includes failures while Open
        /// lists only scenes that came up. A failure is the result false, not an exception.
        /// </summary>
        public Task<bool> LoadLevel(string sceneName, bool additive, bool animated)
        {
            Loads++;
            if (!IsBroken)
                Open.Add(sceneName);
            return Task.FromResult(!IsBroken);
        }

        public IDisposable FadeIn() => _curtain.Take();

        public Task<IDisposable> FadeInAsync() => Task.FromResult(FadeIn());

        public void HideInstantly() => _curtain.FreeAll();

        /// <summary>
        /// The name stays in Open until the continuation has run, so call Frame before checking
        /// that a scene is gone.
        /// </summary>
        public async Task Unload(string sceneName)
        {
            await Task.Yield(); // a scene goes between two frames
            Open.Remove(sceneName);
        }
    }

    internal sealed class ProgressStore : IProgressManagerService
    {
        /// <summary>
        /// Holds one callback: a second result stored before Answer replaces the first one's.
        /// </summary>
        private Action? _late;

        public List<string> Stored { get; } = [];

        /// <summary>The server takes its time.</summary>
        public bool Slow { get; set; }

        /// <summary>
        /// Notes the result at once under the game's index, then hands isWin back through the
        /// callback. Without Slow this happens before the method returns; with Slow it waits until
        /// the test calls Answer.
        /// </summary>
        public void StoreCompletedGame(
            ILesson lesson,
            int gameIndex,
            bool isWin,
            string description,
            Action<bool>? afterProgressStored,
            MiniGameStatus oldStatus
        )
        {
            Stored.Add($"{(isWin ? "win" : "loss")} {gameIndex}");
            _late = () => afterProgressStored?.Invoke(isWin);
            if (!Slow)
                Answer();
        }

        /// <summary>
        /// The callback is kept after the call, so a further call repeats it. With Slow set, call
        /// this once for each stored result.
        /// </summary>
        public void Answer() => _late?.Invoke();

        public Task StoreCompletedTest(ILesson test) => Note("test");

        public bool IsTestCompleted(int lessonId) => false;

        public Task StoreCompletedLesson(ILesson lesson) => Note("lesson");

        public Task StoreWatchedVideo(ILesson lesson) => Note("video");

        public void AddBalloonTickets(IChild child, int count) { }

        public void GiveTickets(IChild child, int count) { }

        public int GetUnsentTickets(IChild child) => 0;

        public void KeepTickets(IChild child) { }

        public void RestoreTickets(IChild child) { }

        public void ForgetNews(IChild child) { }

        public void ShowUnsent(ICourse course) { }

        public Task RefreshTickets(IChild child) => Task.CompletedTask;

        /// <summary>
        /// Notes the game's ID where a result notes the index: for a lesson whose IDs start at 11,
        /// front 11 and win 0 mean the same game.
        /// </summary>
        public void UpdateGamePosition(int gameID) => Stored.Add($"front {gameID}");

        public Task SynchronizeCourse(ICourse course) => Task.CompletedTask;

        public Task DownloadVideoProgressData() => Task.CompletedTask;

        public Task DownloadGamesProgressData() => Task.CompletedTask;

        /// <summary>
        /// The task is already finished, so Slow doesn't delay tests, lessons or videos.
        /// </summary>
        private Task Note(string result)
        {
            Stored.Add(result);
            return Task.CompletedTask;
        }
    }

    /// <summary>The narrator, and the channel that the games' other sounds take.</summary>
    internal sealed class Speaker : IChannelDictor, IChannelUI_Effects, IChannelVideo, IChannelBackground, IAudioManager
    {
        /// <summary>
        /// One speech at a time: a new Play replaces this callback without calling it.
        /// </summary>
        private Action? _onEnd;

        public bool IsDictorUnbreakable { get; set; }
        public Action<bool>? StateChanged { get; set; }
        public bool IsPlaying { get; private set; }
        public bool HasClips { get; set; } = true;
        public HashSet<ChannelType> Muted { get; } = [];

        /// <summary>
        /// The speech lasts until End. Without clips it ends inside this call, so the callback runs
        /// before Play returns. The flag breakCurrentDictor has no effect here.
        /// </summary>
        public void Play(AudioDictors dictor, bool breakCurrentDictor, Action? onEnd)
        {
            (IsPlaying, _onEnd) = (true, onEnd);
            if (!HasClips)
                End();
        }

        public void Play(SoundData sound, bool breakCurrentDictor, Action? onEnd) =>
            Play(AudioDictors.None, breakCurrentDictor, onEnd);

        /// <summary>The tasks that he read out.</summary>
        public List<string?> Tasks { get; } = [];

        public void PlayNameAndSound(SoundData sound)
        {
            Tasks.Add(sound.Name);
            Play(sound, true, null);
        }

        /// <summary>
        /// The state is cleared before the callback runs. A callback that starts another speech
        /// therefore keeps its new state, and a second End doesn't repeat the old callback.
        /// </summary>
        public void End()
        {
            var onEnd = _onEnd;
            (IsPlaying, _onEnd) = (false, null);
            onEnd?.Invoke();
        }

        /// <summary>
        /// Implemented for each interface apart, because stopping the narrator must end the speech
        /// and run its callback, while stopping the other channels does nothing.
        /// </summary>
        void IChannelDictor.Stop() => End();

        void IChannelUI_Effects.Stop() { }

        void IChannelVideo.PlaySound() { }

        void IChannelVideo.Stop() { }

        void IChannelBackground.AddSoundLauncher(BgrSoundLauncher launcher) { }

        void IChannelBackground.RemoveSoundLauncher(BgrSoundLauncher launcher) { }

        public void Play(UI_Effects effectType) { }

        public void PlayRandom(IReadOnlyList<UI_Effects> effectTypes) { }

        public float VolumeGeneral => 1;
        public bool IsMuted => false;

        public void SetVolume(float volume) { }

        public void SetVolume(ChannelType channel, float volume) { }

        public void Mute(bool flag) { }

        /// <summary>
        /// Add and Remove both return a bool, which is discarded. Muting a channel twice keeps one
        /// entry, so a single unmute clears it; IsMuted doesn't follow this set.
        /// </summary>
        public void Mute(ChannelType channel, bool flag) => _ = flag ? Muted.Add(channel) : Muted.Remove(channel);

        public bool isMutedChanel(ChannelType channel) => Muted.Contains(channel);

        public void HightLight(ChannelType channel, bool flag) { }

        public Dictionary<ChannelType, bool> GetChannelsMuteSates() => [];
    }

    internal sealed class ContentStore(IEnumerable<MiniGame> stored) : IContentLoader, ILessonFiles
    {
        /// <summary>
        /// IDs must be unique, because ToDictionary throws on a duplicate.
        /// </summary>
        private readonly Dictionary<int, MiniGame> _stored = stored.ToDictionary(game => game.ID);

        /// <summary>
        /// An unknown ID gives null in a finished task, which is how a test gets a game that can't
        /// be fetched. A known ID gives the same object each time.
        /// </summary>
        public Task<ContentData?> Load(int id, params IReadOnlyList<Type> typesToIgnore) =>
            Task.FromResult<ContentData?>(_stored.GetValueOrDefault(id));

        public LessonLocalData? Find(ICourse? course, int week, ILesson lesson) => null;

        public Task<ContentData?> LoadGame(ICourse? course, int week, ILesson lesson, int id, bool mustBeWhole) =>
            Load(id);

        public Task<List<TextureData>> LoadPreviews(ICourse course, int week, ILesson lesson, bool mustBeWhole) =>
            Task.FromResult<List<TextureData>>([]);

        public void RemoveCourses(IChild child) { }
    }

    internal sealed class Messages : IPopUp, IDeskCanvas
    {
        public List<string> Shown { get; } = [];

        /// <summary>Of the last message.</summary>
        public Action? Button { get; private set; }
        public Action? Close { get; private set; }

        /// <summary>
        /// The texts pile up in Shown, but the two actions are those of the latest message, or null
        /// if it has none.
        /// </summary>
        public void Show(PopUpMessage message)
        {
            Shown.Add(message.Text);
            (Button, Close) = (message.OnButton, message.OnClose);
        }

        public IDisposable HideCanvas() => new Holds(() => { }, () => { }).Take();

        public void ShowCanvas() { }
    }

    /// <summary>
    /// Explicit implementations let one class offer a Value of four different types. The lesson is
    /// fixed, while a test may change Course and Child midway.
    /// </summary>
    internal sealed class CurrentObjects(ILesson lesson)
        : ICurrentCoreGetter<ILesson>,
            ICurrentCoreGetter<ICourse>,
            ICurrentCoreGetter<IChild>,
            ICurrentCoreGetter<IMiniGame>,
            IStandaloneGame
    {
        private IMiniGame? _standalone;

        public ICourse? Course { get; set; }
        public IChild? Child { get; set; }

        ILesson ICurrentCoreGetter<ILesson>.Value => lesson;
        ICourse? ICurrentCoreGetter<ICourse>.Value => Course;
        IChild? ICurrentCoreGetter<IChild>.Value => Child;
        /// <summary>
        /// A standalone game goes before the lesson's current one until it is set back to null.
        /// </summary>
        IMiniGame? ICurrentCoreGetter<IMiniGame>.Value => _standalone ?? lesson.CurrentMiniGame;

        public void SetStandAloneGame(IMiniGame? game) => _standalone = game;

        /// <summary>
        /// Subscribers are dropped, so a changed Child or Course is noticed only by code that reads
        /// Value again.
        /// </summary>
        public event Action? ValueChanged
        {
            add { }
            remove { }
        }
    }
}
