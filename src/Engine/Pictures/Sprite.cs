namespace Zorvishek.Engine.Pictures;

/// <summary>
/// A picture as a thing on the stage. Two sprites of one picture are two things: games compare them by reference, so
/// both cards of a pair hold the same sprite.
/// </summary>
public sealed class Sprite(Picture picture)
{
    public Picture Picture { get; } = picture;
}
