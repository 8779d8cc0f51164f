using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>What a living thing does for a while: it rests, eats or plays.</summary>
public abstract class RoomLifeAnimation(RoomLifeObject target, string tag)
{
    public string Tag { get; } = tag;

    public abstract void Play();

    /// <param name="next">What it does next, if anything.</param>
    public virtual void Exit(RoomLifeAnimation? next) { }

    /// <summary>Lets it go on for so many seconds; without any it is over at once.</summary>
    protected void Stop(float seconds) => EndAfter(seconds).Unawaited();

    /// <summary>It came to its end. What was broken off before, as the thing was taken up, never does.</summary>
    protected virtual void End()
    {
        target.AnimateState("idle");
        target.TickUI();
    }

    private async Task EndAfter(float seconds)
    {
        if (seconds > 0)
            await target.Wait(seconds);
        if (target.CurrentAnimation == this)
            End();
    }
}
