using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Changes scenes behind a closed curtain. Whatever goes wrong there, the curtain opens again.</summary>
public sealed class FadeLogic(
    SceneLife life,
    Scenes scenes,
    Clock clock,
    FrameTimes frames,
    Curtain curtain,
    IDeskCanvas desk
) : IFadeLogic, IFrameStep
{
    private static readonly TimeSpan s_waitTime = TimeSpan.FromSeconds(1.2);

    private State _state;
    private int _closings;

    private enum State
    {
        Open,
        Closed,

        /// <summary>The screen can be used again, yet the curtain doesn't close for the next load.</summary>
        Opening,
    }

    public string? PreviousSceneName { get; private set; }

    /// <summary>Seconds that the curtain may stay closed before it opens by itself.</summary>
    public float Timeout { get; init; } = 1000;

    /// <summary>Seconds that the curtain has been closed.</summary>
    public float CurrentTime { get; private set; }

    public void LoadLevel(
        string sceneName,
        bool additive = false,
        Action? actionAfterLoad = null,
        bool animated = true,
        bool fadeOutAtEnd = true,
        Action? onFailure = null
    ) =>
        life.Run(async ended =>
        {
            if (animated)
            {
                Close(); // also while it opens: nobody wants to see the change
                await Task.Delay(s_waitTime, clock, ended);
            }

            var succeeded = await Load(sceneName, additive) && Run(actionAfterLoad);
            if (!succeeded)
            {
                desk.ShowCanvas();
                onFailure?.Invoke();
            }
            if (!succeeded || (animated && fadeOutAtEnd))
                FadeOut();
        });

    /// <summary>Takes a scene away that lies over others, and opens the curtain.</summary>
    public void UnloadLevel(string sceneName) =>
        life.Run(async _ =>
        {
            try
            {
                if (scenes.All.LastOrDefault(scene => scene.Name == sceneName) is { } scene)
                    await scenes.Unload(scene);
            }
            finally
            {
                FadeOut();
            }
        });

    public void FadeIn()
    {
        if (_state == State.Open)
            Close();
    }

    public Task FadeInAsync()
    {
        FadeIn();
        return Task.Delay(s_waitTime, clock, life.Ended);
    }

    public void FadeOut()
    {
        if (_state != State.Closed)
            return;

        var time = FormattableString.Invariant($"{CurrentTime:#0.00}");
        Logger.Log($"<color=cyan>[FADE] - FADE OUT - {time}</color>");
        AmplitudeService.LogEvent("Fade", ("time", time));
        _state = State.Opening;
        curtain.Open();
        life.Run(async ended =>
        {
            var closedBefore = _closings;
            await Task.Delay(s_waitTime, clock, ended);
            if (closedBefore == _closings)
                _state = State.Open;
        });
    }

    public void HideInstantly()
    {
        if (_state == State.Closed)
            CurrentTime = Timeout;
    }

    void IFrameStep.OnFrame()
    {
        if (_state != State.Closed)
            return;

        CurrentTime += frames.Delta;
        if (CurrentTime < Timeout)
            return;

        Logger.LogError("ALERT - FadeLogic opened from timeout");
        FadeOut();
        desk.ShowCanvas();
    }

    private void Close()
    {
        if (_state == State.Closed)
            return;

        Logger.Log("<color=cyan>[FADE] - FADE IN</color>");
        CurrentTime = 0;
        _closings++;
        _state = State.Closed;
        curtain.Close();
    }

    private async Task<bool> Load(string sceneName, bool additive)
    {
        PreviousSceneName = scenes.ActiveName;
        try
        {
            await (additive ? scenes.LoadOver(sceneName) : scenes.Load(sceneName));
            MemoryCleaner.ClearMemory();
            return true;
        }
        catch (Exception) // the scenes have logged it
        {
            // the scene before is gone already when a new one breaks while it is made
            if (scenes.All.Count == 0 && PreviousSceneName != sceneName && scenes.Has(PreviousSceneName))
                await scenes.Load(PreviousSceneName);
            return false;
        }
    }

    private static bool Run(Action? actionAfterLoad)
    {
        try
        {
            actionAfterLoad?.Invoke();
            return true;
        }
        catch (Exception e)
        {
            Logger.LogException(e);
            return false;
        }
    }
}
