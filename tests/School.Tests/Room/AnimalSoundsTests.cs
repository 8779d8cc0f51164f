/*
 * Checks that animals in the room sound on their animation events, follow the narrator's mute
 * switch and fall silent on death. The test class is itself the sound output: Start records a
 * Voice for each sound, and Heard lists those not yet stopped, in the order they began.
 */
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;
using Zorvishek.School.Room;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Tests;

/// <summary>With the program's own recordings.</summary>
public sealed class AnimalSoundsTests : ISoundOutput
{
    private readonly List<Voice> _voices = [];
    private readonly IChannelStateForAnimals _narrator = Stub.Of<IChannelStateForAnimals>(("IsMuted", true));
    private readonly RoomSimpleAnimalSounds _sounds;

    /// <summary>
    /// The factory hands over this object, which a field initializer can't refer to, so the sounds
    /// are built here.
    /// </summary>
    public AnimalSoundsTests()
    {
        var clock = new Clock();
        _sounds = new(() => new SoundPlayer(this, clock), new SoundTable(Assets.At("sounds")), _narrator);
    }

    private IEnumerable<string> Heard => _voices.Where(voice => !voice.IsOver).Select(voice => voice.Name);

    [Fact]
    public void EveryPetIsHeardAndFallsSilentWhenItIsTakenAway()
    {
        // Two dogs of one type play the same recording, so the death of one shows that silence
        // goes by animal, not by file name.
        var dogs = (IRoomObject[])[Pet("dog_1", RoomLifeType.Dog), Pet("dog_2", RoomLifeType.Dog)];
        foreach (var dog in dogs)
            _sounds.AnimationEvent(dog, "joy");
        _sounds.AnimationEvent(Pet("fish_2", RoomLifeType.Fish), "eat3");
        Assert.Equal(["Dog_joy.ogg", "Dog_joy.ogg", "Fish_eat3.ogg"], Heard);

        Assert.All(_voices, voice => Assert.Equal(0, voice.Volume)); // the narrator was switched off before
        // Throws if nobody has subscribed, so it also proves that the sounds listen to the switch.
        _narrator.OnMuteChanged!(false);
        Assert.All(_voices, voice => Assert.Equal(1, voice.Volume));

        _sounds.AnimationEvent(dogs[0], "death");
        Assert.Equal(["Dog_joy.ogg", "Fish_eat3.ogg"], Heard);
    }

    /// <summary>
    /// Keeps the file name without its folder, so expectations don't depend on where the recordings
    /// lie.
    /// </summary>
    ISound ISoundOutput.Start(SoundClip clip, float volume, bool loops)
    {
        _voices.Add(new Voice(Path.GetFileName(clip.Name)) { Volume = volume });
        return _voices[^1];
    }

    private static IRoomObject Pet(string name, RoomLifeType type)
    {
        var kind = TestKinds.Kind(name);
        kind.LifeType = (int)type;
        return kind.CreateIRoomObject(default, null, createVisuals: false);
    }

    private sealed class Voice(string name) : ISound
    {
        public string Name => name;
        public float Volume { get; set; }
        public bool IsOver { get; private set; }

        public void Pause() { }

        public void Resume() { }

        public void Stop() => IsOver = true;
    }
}
