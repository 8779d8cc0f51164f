using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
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
    /// <summary>Seconds after which a forgotten curtain opens by itself.</summary>
    private const float Timeout = 1000;

    private static readonly TimeSpan s_waitTime = TimeSpan.FromSeconds(1.2);

    private State _state;
    private int _closings;
    private int _loads;
    private bool _opensAfterLoads;

    private enum State
    {
        Open,
        Closed,

        /// <summary>The screen can be used again. Only a load closes it now.</summary>
        Opening,
    }

    public string? PreviousSceneName { get; private set; }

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
            _loads++;
            if (animated)
            {
                Close(); // also while it opens: nobody wants to see the change
                await UntilClosed(ended);
            }

            var succeeded = await Load(sceneName, additive) && Run(actionAfterLoad);
            if (!succeeded)
            {
                desk.ShowCanvas();
                Run(onFailure);
            }

            // of two quick taps the second load is still to come
            _opensAfterLoads |= !succeeded || (animated && fadeOutAtEnd);
            if (--_loads > 0 || !_opensAfterLoads)
                return;
            _opensAfterLoads = false;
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
        return UntilClosed(life.Ended);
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

    /// <summary>Several steps of one change each close the curtain, yet the child waits for it once.</summary>
    private Task UntilClosed(CancellationToken ended)
    {
        const float aFrame = 0.05f;
        var isClosed = _state == State.Closed && CurrentTime > s_waitTime.TotalSeconds - aFrame;
        return isClosed ? Task.CompletedTask : Task.Delay(s_waitTime, clock, ended);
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
        if (await Open(sceneName, additive))
        {
            MemoryCleaner.ClearMemory();
            return true;
        }

        // a scene that breaks while it is made comes too late to keep the one before
        if (scenes.All.Count == 0 && PreviousSceneName != sceneName && scenes.Has(PreviousSceneName))
            await Open(PreviousSceneName, additive: false);
        return false;
    }

    private async Task<bool> Open(string sceneName, bool additive)
    {
        try
        {
            await (additive ? scenes.LoadOver(sceneName) : scenes.Load(sceneName));
            return true;
        }
        catch (Exception) // the scenes have logged it
        {
            return false;
        }
    }

    private static bool Run(Action? action)
    {
        try
        {
            action?.Invoke();
            return true;
        }
        catch (Exception e)
        {
            Logger.LogException(e);
            return false;
        }
    }
}
