using System.Globalization;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Tests.Shell;

/// <summary>All sound of the program on a stepped clock, with clips of known length instead of recordings.</summary>
internal sealed class AudioRig : ISoundOutput, INameSearcher, IDisposable
{
    private const float Frame = 1 / 64f; // adds up without rounding

    private readonly string _folder = Directory.CreateTempSubdirectory("audio").FullName;
    private readonly Clock _clock = new();
    private readonly FrameTimes _frames = new();
    private readonly List<Heard> _heard = [];
    private readonly ChannelBackground _music;
    private readonly Dictionary<string, BgrSoundLauncher> _places = [];

    public AudioRig()
    {
        // file, value, seconds
        (string File, int Value, int Seconds)[] sounds =
        [
            ("music/menu", (int)AudioBackground.MainMenu, 100),
            ("music/desk-1", (int)AudioBackground.ZazoDuvaZado, 100),
            ("music/desk-2", (int)AudioBackground.ZazoDuvaZado, 100),
            ("music/game", (int)AudioBackground.MiniGames, 4),
            ("narrator/task", (int)AudioDictors.Game3, 3),
            ("narrator/bravo", (int)AudioDictors.Congratulation, 2),
            ("narrator/locked", (int)AudioDictors.Modal_2, 2),
            ("buttons/click", (int)AudioButtons.SimpleBtn, 1),
            ("effects/pop", (int)UI_Effects.BallBurst, 1),
            ("effects/tick", (int)UI_Effects.AddTicket, 1),
        ];
        File.WriteAllLines(
            Path.Combine(_folder, "sounds.csv"),
            [
                "file,enumeration,value,spoken text",
                .. sounds.Select(s => $"{s.File},any,{s.Value},\"a, b\""),
                "narrator/friend,NameVariants.Fun,1,",
                "effects/missing,any,5,",
            ]
        );
        foreach (var (file, _, seconds) in sounds.Append(("narrator/friend", 0, 1)))
            MakeSound(file, seconds);

        var table = new SoundTable(_folder);
        var config = new SoundConfig
        {
            FadeOutDuration = 1,
            FadeInDuration = 2,
            Phrases =
            [
                new PhraseConfig
                {
                    Phrase = AudioDictors.Congratulation,
                    SpeechType = NameVariants.Fun,
                    NameFirst = true,
                },
            ],
        };
        _music = new ChannelBackground(NewPlayer(), table, config, _frames);
        Narrator = new ChannelDictor(NewPlayer(), table, config, _frames, new Random(1), this);
        Effects = new ChannelUI_Effects(NewPlayer(), table, new Random(1));
        Buttons = new ChannelButtons(NewPlayer(), table);
        Manager = new AudioManager([_music, Narrator, Effects, Buttons, Video]);
    }

    public event Action<VoicedName?>? NewChildNameFound;

    public AudioManager Manager { get; }
    public ChannelDictor Narrator { get; }
    public ChannelUI_Effects Effects { get; }
    public ChannelButtons Buttons { get; }
    public ChannelVideo Video { get; } = new();

    public void Enter(AudioBackground place) => (_places[place.ToString()] = new(_music, place)).OnStarted();

    public void Leave(AudioBackground place) => _places[place.ToString()].Dispose();

    public void NameTheChild(VoicedName? name) => NewChildNameFound?.Invoke(name);

    public string MakeSound(string file, int seconds) => TestSound.Make(Path.Combine(_folder, file), seconds);

    public void Wait(double seconds)
    {
        for (var left = seconds; left > 0; left -= Frame)
        {
            _frames.Begin(Frame);
            ((IFrameStep)_music).OnFrame();
            ((IFrameStep)Narrator).OnFrame();
            _clock.Advance(TimeSpan.FromSeconds(Frame));
        }
    }

    /// <summary>The whole program stands still, as on a busy computer.</summary>
    public void Halt(double seconds) => _clock.Advance(TimeSpan.FromSeconds(seconds));

    /// <summary>What sounds now, with its level: "desk-1 0.5, click 1".</summary>
    public string Hear() =>
        string.Join(
            ", ",
            _heard
                .Where(sound => sound.Sounds)
                .Select(sound => string.Create(CultureInfo.InvariantCulture, $"{sound.Name} {sound.Volume:0.#}"))
        );

    ISound ISoundOutput.Start(SoundClip clip, float volume, bool loops)
    {
        var sound = new Heard(Path.GetFileName(clip.Name), _clock, _clock.GetUtcNow() + clip.Length)
        {
            Volume = volume,
        };
        _heard.Add(sound);
        return sound;
    }

    public void Dispose() => TestFolder.Delete(_folder);

    private SoundPlayer NewPlayer() => new(this, _clock);

    private sealed class Heard(string name, Clock clock, DateTimeOffset end) : ISound
    {
        private bool _stopped;
        private TimeSpan? _left;

        public string Name => name;
        public float Volume { get; set; }
        public bool Sounds => !_stopped && _left is null && clock.GetUtcNow() < end;

        public void Pause() => _left = end - clock.GetUtcNow();

        public void Resume()
        {
            end = clock.GetUtcNow() + _left!.Value;
            _left = null;
        }

        public void Stop() => _stopped = true;
    }
}
