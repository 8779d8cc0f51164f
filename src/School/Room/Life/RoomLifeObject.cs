using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// What makes a thing of the room live. It remembers since when it has its needs, and plays the thing's clips. It
/// outlives the thing that it moves: taken up and put down, that is made anew.
/// </summary>
public abstract class RoomLifeObject(int id, string name, string animatorTag, TimeProvider clock) : IRoomObjectLife
{
    private readonly List<IRoomLifeInteraction> _interactions = [];
    private readonly List<RoomLifeAnimation> _animations = [];
    private readonly List<ClipPlayer> _animators = [];
    private string _name = name;
    private long _initializeTicks;
    private long _initializeTicksHelp;
    private bool _isObjectInRoom;
    private bool _interactionIsLocked;

    public bool IsAttached { get; private set; }

    public RoomLifeAnimation? CurrentAnimation { get; private set; }

    /// <summary>The room's services, while the thing stands in it.</summary>
    protected RoomSceneServices? Scene { get; private set; }

    protected IRoomObject? RoomObject { get; private set; }

    public int GetUniqueID() => id;

    public abstract RoomLifeType GetLifeType();

    public abstract int GetSerializationVersion();

    public int GetSerializationBaseVersion() => 1;

    public string GetName() => _name;

    public void SetName(string name) => _name = name;

    public IRoomObject? GetRoomObject() => RoomObject;

    public bool IsInRoom() => _isObjectInRoom;

    public void SetInRoomFlag(bool flag) => _isObjectInRoom = flag;

    public virtual void Initialize() { }

    public virtual void Terminate() => Scene = null;

    public virtual void Serialize(BinaryWriter writer)
    {
        writer.Write(_initializeTicks);
        writer.Write(_isObjectInRoom);
        writer.Write(_initializeTicksHelp);
    }

    public virtual void Deserialize(BinaryReader reader, int baseVersion, int version)
    {
        _initializeTicks = reader.ReadInt64();
        _isObjectInRoom = reader.ReadBoolean();
        _initializeTicksHelp = reader.ReadInt64();
    }

    public virtual void AttachRoomObject(RoomSceneServices? sceneContext, IRoomObject roomObject, bool isManuallPlacing)
    {
        RoomObject = roomObject;
        _animators.Clear();
        _animators.AddRange(
            from node in roomObject.GetTransform()?.Tree(onlyActive: true) ?? []
            where node.Name.Contains(animatorTag, StringComparison.OrdinalIgnoreCase)
            select node.Animation into player
            where player is not null
            select player
        );
        Scene = sceneContext;
        IsAttached = true;
        if (isManuallPlacing && !_isObjectInRoom)
        {
            ResetAwayTime();
            ResetAwayTimeHelp();
        }
    }

    public virtual void DetachFromRoomObject()
    {
        Sound("death");
        _animators.Clear();
        CurrentAnimation?.Exit(null);
        CurrentAnimation = null;
        RoomObject = null;
        Scene = null;
        IsAttached = false;
    }

    public void ResetAwayTime() => _initializeTicks = Now;

    public float GetAwayTime() => SecondsSince(_initializeTicks);

    public void ResetAwayTimeHelp() => _initializeTicksHelp = Now;

    public float GetAwayTimeHelp() => SecondsSince(_initializeTicksHelp);

    public bool ReadyToInteract() => GetInteraction() is not null;

    /// <summary>The most urgent need that is due.</summary>
    public IRoomLifeInteraction? GetInteraction() =>
        _interactionIsLocked ? null : _interactions.Find(interaction => interaction.IsReady());

    public virtual void Interact() => GetInteraction()?.Interact();

    public void LockInteraction() => _interactionIsLocked = true;

    public void UnlockInteraction() => _interactionIsLocked = false;

    /// <summary>Has the clouds over the living things shown anew.</summary>
    public void TickUI() => Scene?.UI?.Value.UpdateLifeObjects();

    /// <summary>Ends the state animation at hand, also when it is asked for again, and begins this one.</summary>
    public void AnimateState(string tag)
    {
        if (RoomObject?.GetTransform() is null)
            return;
        var next = _animations.Find(animation => animation.Tag == tag);
        CurrentAnimation?.Exit(next);
        CurrentAnimation = next;
        next?.Play();
    }

    public void Animate(string tag, float crossFade)
    {
        foreach (var player in _animators)
            player.PlayAnimationWithTag(tag, crossFade);
    }

    /// <summary>In seconds; 0 when no clip has the tag.</summary>
    public float GetMaxAnimationLength(string tag) =>
        _animators.Select(player => player.GetAnimationLength(tag)).DefaultIfEmpty().Max();

    /// <summary>Tells what it does to those who give it a voice.</summary>
    public void Sound(string tag) => Scene?.Audio?.Value.AnimationEvent(RoomObject, tag);

    public Task Wait(float seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), clock);

    /// <summary>In the order of their urgency.</summary>
    protected void AddInteraction(IRoomLifeInteraction interaction) => _interactions.Add(interaction);

    protected void AddAnimation(RoomLifeAnimation animation) => _animations.Add(animation);

    private long Now => clock.GetUtcNow().UtcTicks;

    private float SecondsSince(long ticks) => Math.Max(0, (float)TimeSpan.FromTicks(Now - ticks).TotalSeconds);
}
