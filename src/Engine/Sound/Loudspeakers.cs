using Microsoft.Xna.Framework.Audio;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Sound;

/// <summary>The machine's sound device. Without one the program goes on in silence.</summary>
public sealed class Loudspeakers : ISoundOutput, IFrameStep, IPausable, IDisposable
{
    private static readonly Task<bool> s_device = Task.Run(Open); // waking a sound server takes a while

    private readonly List<SpeakerSound> _sounding = [];

    /// <summary>False on a machine without a sound device, and on one told to be silent.</summary>
    public static async Task<bool> CanBeHeard() =>
        await s_device && Environment.GetEnvironmentVariable("ALSOFT_DRIVERS") != "null";

    public ISound Start(SoundClip clip, float volume, bool loops)
    {
        var sound = new SpeakerSound { Volume = volume, Loops = loops };
        if (!s_device.IsCompleted || !clip.IsDecoded)
            BeginWhenReady(sound, clip);
        else if (s_device.Result)
            Begin(sound, () => sound.Begin(MakeEffect(clip)));
        return sound;
    }

    void IFrameStep.OnFrame()
    {
        for (var i = _sounding.Count - 1; i >= 0; i--)
        {
            if (_sounding[i].Continue())
                continue;
            _sounding[i].Dispose();
            _sounding.RemoveAt(i);
        }
    }

    /// <summary>A program in the background is silent; its time goes on.</summary>
    void IPausable.OnPaused() => SetMasterVolume(0);

    void IPausable.OnResumed() => SetMasterVolume(1);

    public void Dispose()
    {
        SetMasterVolume(1); // outlives us
        foreach (var sound in _sounding)
            sound.Dispose();
        _sounding.Clear();
    }

    private async void BeginWhenReady(SpeakerSound sound, SoundClip clip)
    {
        if (!await s_device)
            return;
        if (clip.IsLong && Playable.Fits(clip.Form))
        {
            Begin(sound, () => sound.Begin(new SoundStream(clip, sound.Loops), clip.Form));
            return;
        }
        var effect = await Task.Run(() => MakeEffect(clip));
        Begin(sound, () => sound.Begin(effect));
    }

    private void Begin(SpeakerSound sound, Action begin)
    {
        try
        {
            begin();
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

    private static void SetMasterVolume(float volume)
    {
        if (s_device is { IsCompletedSuccessfully: true, Result: true })
            SoundEffect.MasterVolume = volume;
    }
}
