namespace Zorvishek.School.Room;

/// <summary>What a living thing does for a while: it rests, eats or plays.</summary>
public abstract class RoomLifeAnimation(string tag)
{
    public string Tag { get; } = tag;

    public abstract void Play();

    /// <param name="next">What it does next, if anything.</param>
    public virtual void Exit(RoomLifeAnimation? next) { }
}
