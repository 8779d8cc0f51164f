using Microsoft.Xna.Framework.Audio;

namespace Zorvishek.Engine;

/// <summary>The machine's sound device. Without one the program goes on in silence.</summary>
public sealed class Loudspeakers : ISoundOutput, IFrameStep, IDisposable
{
    private static readonly Task<bool> s_device = Task.Run(Open); // waking a sound server takes a while

    private readonly List<Sound> _sounding = [];

    /// <summary>False on a machine without a sound device, and on one told to be silent.</summary>
    public static async Task<bool> CanBeHeard() =>
        await s_device && Environment.GetEnvironmentVariable("ALSOFT_DRIVERS") != "null";

    public ISound Start(SoundClip clip, float volume, bool loops)
    {
        var sound = new Sound { Volume = volume, Loops = loops };
        if (s_device.IsCompleted && clip.IsDecoded)
        {
            if (s_device.Result)
                Begin(sound, MakeEffect(clip));
        }
        else
        {
            BeginWhenReady(sound, clip);
        }
        return sound;
    }

    void IFrameStep.OnFrame()
    {
        for (var i = _sounding.Count - 1; i >= 0; i--)
        {
            if (!_sounding[i].IsOver)
                continue;
            _sounding[i].Dispose();
            _sounding.RemoveAt(i);
        }
    }

    public void Dispose()
    {
        foreach (var sound in _sounding)
            sound.Dispose();
        _sounding.Clear();
    }

    private async void BeginWhenReady(Sound sound, SoundClip clip)
    {
        if (await s_device && await Task.Run(() => sound.IsStopped ? null : MakeEffect(clip)) is { } effect)
            Begin(sound, effect);
    }

    private void Begin(Sound sound, SoundEffect effect)
    {
        try
        {
            sound.Begin(effect);
            _sounding.Add(sound);
        }
        catch (InstancePlayLimitException)
        {
            ProgramLog.Write(LogKind.Warning, "Too many sounds at once: one is left out.");
        }
    }

    private static bool Open()
    {
        try
        {
            SoundEffect.Initialize();
            return true;
        }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Warning, $"There is no sound device, the program stays silent: {e.Message}");
            return false;
        }
    }

    private static SoundEffect MakeEffect(SoundClip clip)
    {
        var (samples, form) = Playable.From(clip.Decode(), clip.Form);
        return new SoundEffect(samples, form.Frequency, (AudioChannels)form.Channels);
    }

    private sealed class Sound : ISound, IDisposable
    {
        private SoundEffect? _effect;
        private SoundEffectInstance? _instance;
        private float _volume;
        private bool _paused;

        public bool Loops { get; init; }
        public bool IsStopped { get; private set; }
        public bool IsOver => _instance is not { State: not SoundState.Stopped };

        public float Volume
        {
            set
            {
                _volume = value;
                if (_instance is not null)
                    _instance.Volume = value;
            }
        }

        /// <summary>Whatever was asked for while the samples were decoded holds.</summary>
        public void Begin(SoundEffect effect)
        {
            _effect = effect;
            if (IsStopped)
            {
                Dispose();
                return;
            }

            _instance = effect.CreateInstance();
            _instance.IsLooped = Loops;
            _instance.Volume = _volume;
            _instance.Play();
            if (_paused)
                _instance.Pause();
        }

        public void Pause()
        {
            _paused = true;
            _instance?.Pause();
        }

        public void Resume()
        {
            _paused = false;
            _instance?.Resume();
        }

        public void Stop()
        {
            IsStopped = true;
            _instance?.Stop();
        }

        public void Dispose()
        {
            _instance?.Dispose();
            _effect?.Dispose();
        }
    }
}
