namespace Zorvishek.School.Room;

/// <summary>Rolls about, and wants to be played with.</summary>
public sealed class RoomBall : RoomTendedObject
{
    public RoomBall(int id, LifeServices services)
        : base(id, "Ball", "toy", services)
    {
        AddAnimation(new RoomBallIdleAnimation(this));
        AddAnimation(new RoomBallPlayAnimation(this));
    }

    /// <summary>The ball itself: the last part of its kind's name tells which.</summary>
    public override string Sprite =>
        RoomResources.FindSprite("icon_ball_" + RoomObject?.GetPrototype()?.Name?.Split('_')[^1]);

    public override RoomLifeType GetLifeType() => RoomLifeType.Ball;

    public override int GetSerializationVersion() => 2;

    public override void AttachRoomObject(
        RoomSceneServices? sceneContext,
        IRoomObject roomObject,
        bool isManuallPlacing
    )
    {
        base.AttachRoomObject(sceneContext, roomObject, isManuallPlacing);
        AnimateState("idle");
    }

    public override void Tend()
    {
        base.Tend();
        AnimateState("play");
    }
}

public sealed class RoomBallIdleAnimation(RoomBall ball) : RoomLifeAnimation(ball, "idle")
{
    public override void Play() => ball.Animate("roll", 0.5f);
}

public sealed class RoomBallPlayAnimation(RoomBall ball) : RoomLifeAnimation(ball, "play")
{
    public override void Play()
    {
        ball.Animate("jump", 0.1f);
        ball.Sound("ball");
        Stop(ball.GetMaxAnimationLength("jump"));
    }
}
