/*
 * Keeps a pet's needs: two clocks decide when it is hungry or bored, and two flags decide how it
 * looks. The interactions ask the clocks through IsPetHungry and IsPetBored, raise the flags
 * through ShowHunger and ShowBoredom, and end in Eat or Play, which reset the clock, clear the
 * flag and start a clip. When the pet rests, PetIdle asks TakeMood which clip fits.
 */
namespace Zorvishek.School.Room;

/// <summary>
/// Hungry six hours after its last meal, sad eight hours after it last played. A pet that can't be played with has no
/// such sorrow: nobody could help it.
/// </summary>
public abstract class RoomPet : RoomCaredObject
{
    /// <summary>
    /// In seconds: 6 × 3600. The comparison is strict, so at exactly this age the pet is not hungry
    /// yet.
    /// </summary>
    private const float HungerInterval = 21600;
    private const float MoodInterval = 28800;

    private readonly RoomLifeType _type;
    private readonly bool _canPlay;
    /// <summary>
    /// What the pet shows, which may lag behind the clocks. Both flags are saved, and set anew from
    /// the clocks in AttachRoomObject.
    /// </summary>
    private bool _petHungry;
    private bool _petSad;

    protected RoomPet(int id, RoomLifeType type, string feedSprite, bool canPlay, LifeServices services)
        : base(id, $"{type}", "pet", services)
    {
        (_type, _canPlay) = (type, canPlay);
        AddInteraction(new FeedPet(this, feedSprite, services));
        if (canPlay)
            AddInteraction(new PlayPet(this));
        AddAnimation(new PetIdle(this));
        AddAnimation(new PetPlay(this));
        // Registers the tags eat0 to eat2, whose clips are eat1 to eat3. Eat builds its tag from
        // the feed type in the same way, so a further type of feed needs a higher bound here.
        for (var feed = 0; feed < 3; feed++)
            AddAnimation(new PetEat(this, feed));
    }

    /// <summary>It has just eaten, and shows it the next time it rests.</summary>
    public bool Joyfull { get; set; }

    public override RoomLifeType GetLifeType() => _type;

    public override int GetSerializationVersion() => 1;

    public override void Serialize(BinaryWriter writer)
    {
        base.Serialize(writer);
        writer.Write(_petHungry);
        writer.Write(_petSad);
    }

    /// <summary>
    /// Must read in the order in which Serialize writes: the base, then hunger, then sadness.
    /// </summary>
    public override void Deserialize(BinaryReader reader, int baseVersion, int version)
    {
        base.Deserialize(reader, baseVersion, version);
        _petHungry = reader.ReadBoolean();
        _petSad = reader.ReadBoolean();
    }

    public override void AttachRoomObject(
        RoomSceneServices? sceneContext,
        IRoomObject roomObject,
        bool isManuallPlacing
    )
    {
        base.AttachRoomObject(sceneContext, roomObject, isManuallPlacing);
        (_petHungry, _petSad) = (IsPetHungry(), IsPetBored());
        // Comes after the flags are set, since PetIdle chooses its clip by them.
        AnimateState("idle");
    }

    public bool IsPetHungry() => GetAwayTime() > HungerInterval;

    public bool IsPetBored() => _canPlay && GetAwayTimeHelp() > MoodInterval;

    public void ShowHunger()
    {
        _petHungry = true;
        KeepNeed();
    }

    public void ShowBoredom()
    {
        _petSad = true;
        KeepNeed();
    }

    /// <param name="feedType">Each kind of feed is eaten in a way of its own.</param>
    public void Eat(int feedType)
    {
        ResetAwayTime();
        // Cleared before the animation starts, so that the next rest is no longer a hungry one.
        // Joyfull is not set here but by PetEat, when its clip ends.
        _petHungry = false;
        KeepCare();
        AnimateState(PetEat.TagOf(feedType));
        TickUI();
    }

    public void Play()
    {
        ResetAwayTimeHelp();
        _petSad = false;
        KeepCare();
        AnimateState("play");
        TickUI();
    }

    /// <summary>The clip in which it rests now.</summary>
    public string TakeMood()
    {
        // Hunger goes before sadness, and both leave Joyfull as it is: a pet that was fed but is
        // still sad shows its joy only after it has been played with.
        if (_petHungry)
            return "hungry";
        if (_petSad)
            return "sad";
        // Asking uses the joy up, even if the model has no such clip and "idle" is returned. So
        // call this once for each rest.
        var isJoyful = Joyfull && GetMaxAnimationLength("joy") > 0;
        Joyfull = false;
        return isJoyful ? "joy" : "idle";
    }
}

public sealed class RoomDog(int id, LifeServices services)
    : RoomPet(id, RoomLifeType.Dog, RoomResources.DogFeedSprite, canPlay: true, services);

public sealed class RoomCat(int id, LifeServices services)
    : RoomPet(id, RoomLifeType.Cat, RoomResources.CatFeedSprite, canPlay: true, services);

public sealed class RoomBird(int id, LifeServices services)
    : RoomPet(id, RoomLifeType.Bird, RoomResources.BirdFeedSprite, canPlay: false, services);

public sealed class RoomFish(int id, LifeServices services)
    : RoomPet(id, RoomLifeType.Fish, RoomResources.FishFeedSprite, canPlay: false, services);
