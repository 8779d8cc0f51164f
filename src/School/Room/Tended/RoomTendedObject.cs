namespace Zorvishek.School.Room;

/// <summary>A living thing with one need, which comes back every six hours.</summary>
public abstract class RoomTendedObject : RoomCaredObject
{
    private const float Interval = 21600;

    protected RoomTendedObject(int id, string name, string animatorTag, LifeServices services)
        : base(id, name, animatorTag, services) => AddInteraction(new TendInteraction(this));

    /// <summary>It wants water, soap or play, and looks like it.</summary>
    public bool IsMess { get; private set; }

    /// <summary>The picture of its need.</summary>
    public abstract string Sprite { get; }

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(IsMess);
    }

    public override void Deserialize(BinaryReader reader, int baseVersion, int version)
    {
        base.Deserialize(reader, baseVersion, version);
        if (version >= 2)
            IsMess = reader.ReadBoolean();
    }

    public override void AttachRoomObject(
        RoomSceneServices? sceneContext,
        IRoomObject roomObject,
        bool isManuallPlacing
    )
    {
        base.AttachRoomObject(sceneContext, roomObject, isManuallPlacing);
        IsMess = GetAwayTime() >= Interval;
    }

    public bool IsDue() => GetAwayTime() > Interval;

    public void ShowNeed()
    {
        IsMess = true;
        KeepNeed();
    }

    public virtual void Tend()
    {
        ResetAwayTime();
        IsMess = false;
        KeepCare();
        TickUI();
    }

    /// <summary>Its model holds two versions of it.</summary>
    protected void Show(string fresh, string mess)
    {
        var body = RoomObject?.GetTransform();
        if (body?.Find(fresh) is { } good)
            good.Active = !IsMess;
        if (body?.Find(mess) is { } bad)
            bad.Active = IsMess;
    }
}

public sealed class TendInteraction(RoomTendedObject target) : IRoomLifeInteraction
{
    public IRoomObjectLife GetTarget() => target;

    public bool IsReady() => target.IsDue();

    public bool CanInteract() => IsReady();

    public void SetInteraction() => target.ShowNeed();

    public string GetSprite() => target.Sprite;

    public void Interact() => target.Tend();
}
