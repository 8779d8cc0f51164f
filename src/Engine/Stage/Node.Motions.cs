namespace Zorvishek.Engine.Stage;

public partial class Node
{
    /// <summary>Between two steps of a slight movement, which goes less than a pixel meanwhile.</summary>
    private const float SlightStep = 1 / 15f;

    private List<Motion>? _motions;

    private sealed class Motion(object? what, float seconds, Action<float> step, bool repeats)
    {
        public object? What => what;
        public TaskCompletionSource<bool> Done { get; } = new();
        private float _time;

        /// <summary>True when it is over.</summary>
        public bool Advance(float elapsed)
        {
            _time += elapsed;
            if (repeats)
                _time %= seconds;
            var share = Math.Min(1, _time / seconds);
            step(share);
            return share >= 1;
        }
    }

    /// <summary>
    /// Calls <paramref name="step"/> every frame with a share that grows from 0 to 1. It rests while the node is not
    /// active.
    /// </summary>
    /// <param name="what">What is being moved: a new motion of the same thing ends the one before.</param>
    /// <returns>True when it came to its end, false when the node was destroyed or another motion took over.</returns>
    public Task<bool> Animate(float seconds, Action<float> step, object? what = null)
    {
        if (IsDestroyed)
            return Task.FromResult(false);

        if (what is not null)
            EndMotion(what);
        if (seconds <= 0)
        {
            step(1);
            return Task.FromResult(true);
        }

        step(0);
        return Start(new Motion(what, seconds, step, repeats: false));
    }

    /// <summary>The same over and over, until <see cref="EndMotion"/> or another motion of the same thing.</summary>
    public void Repeat(float seconds, Action<float> step, object what)
    {
        EndMotion(what);
        if (!IsDestroyed)
            _ = Start(new Motion(what, seconds, step, repeats: true));
    }

    /// <summary>
    /// Like <see cref="Repeat"/>, for a thing that hardly moves on a still page, as long as it likes: it takes a
    /// fraction of the work. Only the node itself and what is below it may change.
    /// </summary>
    public void RepeatSlightly(float seconds, Action<float> step, object what)
    {
        var shown = -1f;
        Repeat(
            seconds,
            share =>
            {
                if (MathF.Abs(share - shown) * seconds < SlightStep)
                    return;
                shown = share;
                Stage?.MoveSlightly(this, step, share);
            },
            what
        );
    }

    /// <summary>Waits in the node's own time.</summary>
    public Task<bool> Wait(float seconds) => Animate(seconds, static _ => { });

    /// <summary>Destroys the node later, for example after its last movement.</summary>
    public async void DestroyAfter(float seconds)
    {
        if (await Wait(seconds))
            Destroy();
    }

    /// <summary>Stops what moves the given thing where it is.</summary>
    public void EndMotion(object what)
    {
        if (_motions?.Find(m => m.What == what) is not { } motion)
            return;
        _motions.Remove(motion);
        motion.Done.SetResult(false);
    }

    private Task<bool> Start(Motion motion)
    {
        (_motions ??= []).Add(motion);
        return motion.Done.Task;
    }

    private void EndMotions()
    {
        while (_motions is { Count: > 0 })
        {
            var last = _motions[^1];
            _motions.RemoveAt(_motions.Count - 1);
            last.Done.SetResult(false);
        }
    }

    private void StepMotions(float seconds)
    {
        if (_motions is null)
            return;

        // a step may begin or end others; those begun now take their first step in the next frame
        var count = _motions.Count;
        for (var i = 0; i < count && i < _motions.Count; i++)
        {
            var motion = _motions[i];
            if (!motion.Advance(seconds) || !_motions.Remove(motion))
                continue;
            i--;
            count--;
            motion.Done.SetResult(true);
        }
    }
}
