using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// The narrator. A phrase is a row of clips; an empty place in it stands for the child's name. One phrase is spoken at a
/// time, the others wait or cut it off.
/// </summary>
public sealed class ChannelDictor : ChannelBase, IChannelDictor, IChannelStateForAnimals, IFrameStep, IDisposable
{
    private readonly SoundTable _sounds;
    private readonly SoundConfig _config;
    private readonly FrameTimes _frames;
    private readonly Random _random;
    private readonly INameSearcher? _searcher;
    private readonly Dictionary<AudioDictors, SoundClip> _lastVariants = [];
    private readonly Queue<Action> _queue = [];

    private VoicedName? _currentName;
    private IReadOnlyList<SoundClip?> _clips = [];
    private int _currentIndex;
    private NameVariants _currentSpeechType;
    private float _delay; // silence left before the first clip
    private float _rest; // what is left of the clip that sounds
    private Action? _onEnd;

    public ChannelDictor(
        SoundPlayer player,
        SoundTable sounds,
        SoundConfig config,
        FrameTimes frames,
        Random random,
        INameSearcher? searcher = null
    )
        : base(player)
    {
        _sounds = sounds;
        _config = config;
        _frames = frames;
        _random = random;
        _searcher = searcher;
        if (searcher is not null)
            searcher.NewChildNameFound += OnNewName;
    }

    public override ChannelType ChannelType => ChannelType.Dictor;
    public bool IsDictorUnbreakable { get; set; }
    public Action<bool>? OnMuteChanged { get; set; }

    /// <summary>From the silence before the first word to the end of the last one.</summary>
    public bool IsPlaying { get; private set; }

    public void Play(AudioDictors dictor, bool breakCurrentDictor, Action? onEnd = null)
    {
        if (!MayBegin(breakCurrentDictor, () => Play(dictor, breakCurrentDictor, onEnd)))
            return;

        Logger.Log($"<b>[Dictor]</b> Play: {dictor}");
        var phrase = _config.Of(dictor);
        Speak(ClipsOf(phrase), phrase, onEnd);
    }

    public void Play(SoundData sound, bool breakCurrentDictor, Action? onEnd = null)
    {
        if (!MayBegin(breakCurrentDictor, () => Play(sound, breakCurrentDictor, onEnd)))
            return;

        IReadOnlyList<SoundClip?> clips = ClipOf(sound) is { } clip ? [clip] : [];
        Speak(clips, new PhraseConfig { StartOffset = 0 }, onEnd);
    }

    public void PlayNameAndSound(SoundData sound)
    {
        if (IsPlaying && IsDictorUnbreakable)
            return;

        if (ClipOf(sound) is not { } clip)
            Logger.LogError("[PlayNameAndSound] Sound = null");
        else if (MayBegin(breakCurrent: true, () => PlayNameAndSound(sound)))
            Speak([null, clip], _config.Of(AudioDictors.None), onEnd: null);
    }

    public void Stop()
    {
        _delay = 0;
        if (IsPlaying)
        {
            IsPlaying = false;
            StateChanged?.Invoke(false);
            Player.Stop();
        }

        // last, and forgotten before: whoever waited may speak the next phrase at once
        var onEnd = _onEnd;
        _onEnd = null;
        onEnd?.Invoke();
    }

    public override void Mute(bool flag, bool rewriteSelfState)
    {
        base.Mute(flag, rewriteSelfState);
        OnMuteChanged?.Invoke(IsMuted); // a voice that is switched off stays so after a video
    }

    void IFrameStep.OnFrame()
    {
        if (!IsPlaying)
            return;

        if (_delay > 0)
        {
            _delay -= _frames.Delta;
            if (_delay <= 0)
                StartClip();
            return;
        }

        _rest -= _frames.Delta;
        if (_rest > 0)
            return;
        if (++_currentIndex < _clips.Count)
            StartClip();
        else
            End();
    }

    void IDisposable.Dispose()
    {
        if (_searcher is not null)
            _searcher.NewChildNameFound -= OnNewName;
    }

    private bool MayBegin(bool breakCurrent, Action later)
    {
        if (!IsPlaying)
            return true;
        if (breakCurrent && !IsDictorUnbreakable)
        {
            Stop();
            if (!IsPlaying)
                return true; // else the end of the old phrase began another one
        }
        _queue.Enqueue(later);
        return false;
    }

    private void Speak(IReadOnlyList<SoundClip?> clips, PhraseConfig phrase, Action? onEnd)
    {
        _onEnd = onEnd;
        _clips = clips;
        _currentIndex = 0;
        _currentSpeechType = phrase.SpeechType;
        if (clips.Count == 0)
        {
            // games wait for the end of a phrase before they go on: one that cannot speak has to end, too
            Logger.LogError("[ChannelDictor] проблема с конфигом");
            End();
            return;
        }

        IsPlaying = true;
        StateChanged?.Invoke(true);
        _delay = phrase.StartOffset;
        if (_delay <= 0)
            StartClip();
    }

    private void StartClip()
    {
        Player.Clip = _clips[_currentIndex] ?? ClipOfName();
        Player.Play();
        _rest = (float)(Player.Clip?.Length.TotalSeconds ?? 0);
    }

    private void End()
    {
        IsDictorUnbreakable = false;
        Stop();
        if (!IsPlaying && _queue.TryDequeue(out var next))
            next();
    }

    private IReadOnlyList<SoundClip?> ClipsOf(PhraseConfig phrase)
    {
        var variants = _sounds.Phrase(phrase.Phrase);
        if (variants.Count == 0)
            return [];

        // never the same praise twice in a row
        var last = _lastVariants.GetValueOrDefault(phrase.Phrase);
        var others = variants.Count > 1 ? [.. variants.Where(clip => clip != last)] : variants;
        var chosen = _lastVariants[phrase.Phrase] = others[_random.Next(others.Count)];
        return phrase.NameFirst ? [null, chosen] : [chosen];
    }

    private SoundClip? ClipOfName() =>
        _currentName?.Sounds.GetValueOrDefault(_currentSpeechType) is { } recorded && ClipOf(recorded) is { } clip
            ? clip
            : _sounds.DefaultName(_currentSpeechType);

    /// <summary>The file is read here and now: it is small, and the samples are decoded elsewhere.</summary>
    private static SoundClip? ClipOf(SoundData sound)
    {
        if (sound.Clip is SoundClip loaded)
            return loaded;
        if (string.IsNullOrEmpty(sound.FilePath) || !File.Exists(sound.FilePath))
            return null;

        try
        {
            var clip = SoundClip.Read(File.ReadAllBytes(sound.FilePath), sound.FilePath);
            sound.Clip = clip;
            return clip;
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Logger.LogError($"[ChannelDictor] {e.Message}");
            return null;
        }
    }

    private void OnNewName(VoicedName? name)
    {
        _currentName = name;
        Logger.Log(
            name is null
                ? "<b>[ChannelDictor] Задана дефолтная озвучка имени для чилда </b>"
                : "<b>[ChannelDictor] Задана новая озвучка имени для чилда </b>"
        );
    }
}
