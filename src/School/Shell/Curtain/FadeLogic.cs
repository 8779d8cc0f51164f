using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <inheritdoc cref="IFadeLogic"/>
public sealed class FadeLogic : IFadeLogic, IFrameStep
{
    /// <summary>Seconds after which a forgotten curtain opens by itself.</summary>
    private const float Timeout = 1000;

    private static readonly TimeSpan s_waitTime = TimeSpan.FromSeconds(1.2);

    private readonly Scenes _scenes;
    private readonly Clock _clock;
    private readonly FrameTimes _frames;
    private readonly Curtain _curtain;
    private readonly IDeskCanvas _desk;
    private readonly Holds _holds;

    /// <summary>Several steps of one change each close the curtain, yet the child waits for it once.</summary>
    private Task _closed = Task.CompletedTask;

    public FadeLogic(Scenes scenes, Clock clock, FrameTimes frames, Curtain curtain, IDeskCanvas desk)
    {
        _scenes = scenes;
        _clock = clock;
        _frames = frames;
        _curtain = curtain;
        _desk = desk;
        _holds = new(Close, Open);
    }

    public string? PreviousSceneName { get; private set; }

    public bool IsClosed => _holds.Any;

    /// <summary>Seconds that the curtain has been closed.</summary>
    public float CurrentTime { get; private set; }

    public async Task<bool> LoadLevel(string sceneName, bool additive = false, bool animated = true)
    {
        using var curtain = animated ? await FadeInAsync() : null;
        PreviousSceneName = _scenes.ActiveName;
        if (await Load(sceneName, additive))
        {
            MemoryCleaner.ClearMemory();
            return true;
        }

        // a scene that breaks while it is made comes too late to keep the one before
        if (_scenes.All.Count == 0 && PreviousSceneName != sceneName && _scenes.Has(PreviousSceneName))
            await Load(PreviousSceneName, additive: false);
        return false;
    }

    public IDisposable FadeIn() => _holds.Take();

    public async Task<IDisposable> FadeInAsync()
    {
        var hold = FadeIn();
        await _closed;
        return hold;
    }

    public void HideInstantly()
    {
        if (_holds.Any)
            CurrentTime = Timeout;
    }

    void IFrameStep.OnFrame()
    {
        if (!_holds.Any)
            return;

        CurrentTime += _frames.Delta;
        if (CurrentTime < Timeout)
            return;

        Logger.LogError("ALERT - FadeLogic opened from timeout");
        _holds.FreeAll();
        _desk.ShowCanvas();
    }

    private void Close()
    {
        Logger.Log("<color=cyan>[FADE] - FADE IN</color>");
        CurrentTime = 0;
        _closed = Task.Delay(s_waitTime, _clock);
        _curtain.Close();
    }

    private void Open()
    {
        var time = FormattableString.Invariant($"{CurrentTime:#0.00}");
        Logger.Log($"<color=cyan>[FADE] - FADE OUT - {time}</color>");
        AmplitudeService.LogEvent("Fade", ("time", time));
        _curtain.Open();
    }

    private async Task<bool> Load(string sceneName, bool additive)
    {
        try
        {
            await (additive ? _scenes.LoadOver(sceneName) : _scenes.Load(sceneName));
            return true;
        }
        catch (Exception) // the scenes have logged it
        {
            return false;
        }
    }
}
