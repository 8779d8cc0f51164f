namespace Zorvishek.School.Room;

/// <summary>A living thing with needs of its own that the child meets.</summary>
public abstract class RoomCaredObject(int id, string name, string animatorTag, LifeServices services)
    : RoomLifeObject(id, name, animatorTag, services.Clock)
{
    private bool _needIsKept;

    protected LifeServices Services => services;

    public override void AttachRoomObject(
        RoomSceneServices? sceneContext,
        IRoomObject roomObject,
        bool isManuallPlacing
    )
    {
        if (isManuallPlacing && !IsInRoom())
            _needIsKept = false; // it comes out of the storage, cared for and with a new body
        base.AttachRoomObject(sceneContext, roomObject, isManuallPlacing);
    }

    /// <summary>Its cloud shows. That is kept once for each need.</summary>
    protected void KeepNeed()
    {
        if (_needIsKept)
            return;
        _needIsKept = true;
        OnNeedShown();
        services.Life.Value.SaveLifeObject(this);
    }

    protected virtual void OnNeedShown() { }

    protected void KeepCare()
    {
        _needIsKept = false;
        services.Life.Value.SaveLifeObject(this);
    }
}
