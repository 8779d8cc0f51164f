using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Sound;

namespace Zorvishek.School.Editor;

/// <summary>Plays the sounds of a page, one at a time.</summary>
/// <param name="load">A sound by its id; none when it can't be had.</param>
public sealed class SoundsPlayer(SoundPlayer player, SceneLife life, Func<int, Task<SoundClip?>> load)
{
    private int? _current;
    private int _asked;
    private bool _isLoading;

    /// <summary>From 0 to 1.</summary>
    public float Progress =>
        !_isLoading && player.Clip is { Length.Ticks: > 0 } clip ? (float)(player.Time / clip.Length) : 0;

    /// <summary>It is heard, or is about to be.</summary>
    public bool Plays(int id) => _current == id && (_isLoading || player.IsPlaying);

    public void PlayOrStop(int id)
    {
        var plays = Plays(id);
        Stop();
        if (!plays)
            life.Run(_ => Play(id));
    }

    public void Stop()
    {
        _asked++;
        _current = null;
        _isLoading = false;
        player.Stop();
    }

    private async Task Play(int id)
    {
        var asked = _asked;
        _current = id;
        _isLoading = true;
        try
        {
            var clip = await load(id);
            if (asked != _asked)
                return; // another one was asked for meanwhile
            player.Clip = clip;
            player.Play();
        }
        finally
        {
            if (asked == _asked)
                _isLoading = false;
        }
    }
}
