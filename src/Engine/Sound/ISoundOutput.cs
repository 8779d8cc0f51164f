namespace Zorvishek.Engine.Sound;

/// <summary>Makes sounds audible. Time is kept elsewhere, so that a silent machine changes nothing but the silence.</summary>
public interface ISoundOutput
{
    /// <summary>Main thread; must not hold it up.</summary>
    ISound Start(SoundClip clip, float volume, bool loops);
}

/// <summary>One sounding clip.</summary>
public interface ISound
{
    float Volume { set; }
    void Pause();
    void Resume();
    void Stop();
}
