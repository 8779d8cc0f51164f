using Autofac;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

public interface IChannelBackground
{
    void AddSoundLauncher(BgrSoundLauncher launcher);
    void RemoveSoundLauncher(BgrSoundLauncher launcher);
}

/// <summary>Gives a scene its music for as long as the scene lives.</summary>
public sealed class BgrSoundLauncher(IChannelBackground channel, AudioBackground sceneType) : IStarted, IDisposable
{
    private bool _added;

    public AudioBackground SceneType => sceneType;

    public void OnStarted()
    {
        Logger.Log($"<b>[BgrSoundLauncher] Set BG Sound for: {SceneType} </b>");
        channel.AddSoundLauncher(this);
        _added = true;
    }

    public void Dispose()
    {
        if (!_added)
            return; // the scene was given up before it began
        Logger.Log($"<b>[BgrSoundLauncher] Remove scene from BgSounds queue: {SceneType} </b>");
        channel.RemoveSoundLauncher(this);
    }
}

public static class MusicRegistration
{
    /// <summary>For a scene's installer: the music that plays while this scene is the newest one with music.</summary>
    public static void RegisterMusic(this ContainerBuilder builder, AudioBackground music) =>
        builder.Register(c => new BgrSoundLauncher(c.Resolve<IChannelBackground>(), music)).SingleInstance();
}
