using Xunit;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests;

/// <summary>What pets, flowers, untidy things and balls want, and what they do when they get it.</summary>
public sealed class CareTests : IDisposable
{
    private const int Hour = 3600;

    private readonly string _folder = Directory.CreateTempSubdirectory("care").FullName;
    private readonly Clock _clock = new(new DateTimeOffset(2026, 5, 4, 12, 0, 0, TimeSpan.Zero));
    private readonly List<string> _heard = [];
    private readonly List<PopUpMessage> _messages = [];
    private readonly RoomLife _life;
    private readonly RoomSceneServices _scene;

    public CareTests()
    {
        var popUp = Stub.Of<IPopUp>(("Show", (Action<PopUpMessage>)_messages.Add));
        var services = new LifeServices(_clock, new Random(1), new(() => _life!), Stub.Of<IChannelUI_Effects>(), popUp);
        _life = new RoomLife(
            new RoomPaths(new DataFolder(_folder)),
            [
                new(RoomLifeType.Dog, id => new RoomDog(id, services)),
                new(RoomLifeType.Bird, id => new RoomBird(id, services)),
                new(RoomLifeType.Flower, id => new RoomFlower(id, services)),
                new(RoomLifeType.Messable, id => new RoomMessable(id, services)),
                new(RoomLifeType.Ball, id => new RoomBall(id, services)),
            ]
        );
        _life.Init();
        _life.SetChild(Stub.Of<IChild>(("ID", 3)));
        var audio = Stub.Of<IRoomAudio>(
            ("AnimationEvent", (Action<IRoomObject, string>)((_, happening) => _heard.Add(happening)))
        );
        _scene = new RoomSceneServices(new Node(), Audio: new(() => audio));
    }

    public void Dispose() => TestFolder.Delete(_folder);

    /// <summary>The first care is for hunger. Seconds since the pet was bought.</summary>
    [Theory]
    [InlineData(RoomLifeType.Dog, 6 * Hour, null, "idle")]
    [InlineData(RoomLifeType.Dog, 6 * Hour + 1, "room/dog_feed", "hungry")]
    [InlineData(RoomLifeType.Dog, 9 * Hour, "room/dog_feed", "hungry")]
    [InlineData(RoomLifeType.Bird, 9 * Hour, "room/bird_feed", "hungry")]
    [InlineData(RoomLifeType.Flower, 6 * Hour, null, null)]
    [InlineData(RoomLifeType.Flower, 6 * Hour + 1, "room/water", null)]
    [InlineData(RoomLifeType.Messable, 6 * Hour + 1, "room/mess", null)]
    [InlineData(RoomLifeType.Ball, 6 * Hour + 1, "room/icon_ball_2", null)]
    public void WhoWasLeftAloneWantsSomething(RoomLifeType type, int seconds, string? need, string? mood)
    {
        Buy(type);
        _life.SaveAll();
        _life.Clear();
        _clock.Advance(TimeSpan.FromSeconds(seconds));
        _life.Reload();
        _heard.Clear();
        var living = Assert.Single(_life.GetAllObjects());
        Body(type).SetLifeObject(living, isManualPlacing: false);

        Assert.Equal(need, living.GetInteraction()?.GetSprite());
        Assert.Equal(mood, _heard.FirstOrDefault());
    }

    [Fact]
    public void ADogIsFedAndThenPlaysAndIsGladOfBoth()
    {
        var dog = Buy(RoomLifeType.Dog);
        var body = dog.GetRoomObject()!.GetTransform()!;
        _clock.Advance(TimeSpan.FromHours(9));
        dog.Interact();
        Assert.Equal("У тебя закончился корм!", Assert.Single(_messages).Title);
        Assert.True(dog.ReadyToInteract()); // hungry as before

        _life.AddFeed(RoomLifeType.Dog, 2);
        _heard.Clear();
        dog.Interact();
        Assert.True(body.Find("Food3")!.Active && body.Find("Hand/food_vfx_3")!.Active);
        dog.Interact(); // it has its mouth full
        _clock.Advance(TimeSpan.FromSeconds(3));
        Assert.False(body.Find("Food3")!.Active);
        Assert.Equal(0, _life.GetFeedCount(RoomLifeType.Dog, 2));

        dog.Interact();
        Assert.True(body.Find("Toy")!.Active);
        _clock.Advance(TimeSpan.FromSeconds(3));
        Assert.Equal(["eat3", "joy", "play", "idle"], _heard);
        Assert.False(body.Find("Toy")!.Active || dog.ReadyToInteract());

        _life.Clear(); // the program was closed without a way out of the room
        _life.Reload();
        Assert.Equal((6, 0), (_life.GetObject(0).GetAwayTime(), _life.GetFeedCount(RoomLifeType.Dog, 2)));
    }

    /// <summary>It is sad from the eighth hour on, yet nobody can play with it.</summary>
    [Fact]
    public void AFedBirdIsNotSad()
    {
        var bird = Buy(RoomLifeType.Bird);
        _clock.Advance(TimeSpan.FromHours(9));
        _life.AddFeed(RoomLifeType.Bird, 0);
        bird.Interact();
        _clock.Advance(TimeSpan.FromSeconds(3));
        Assert.Equal("joy", _heard[^1]);
        Assert.False(bird.ReadyToInteract());
    }

    [Theory]
    [InlineData(RoomLifeType.Flower, "normal", "dry", 11)]
    [InlineData(RoomLifeType.Messable, "clean", "mess", 3)]
    public void ItLooksTendedWhenTheCareIsOverOrBrokenOff(RoomLifeType type, string fresh, string mess, int seconds)
    {
        var thing = Buy(type);
        var body = thing.GetRoomObject()!.GetTransform()!;
        for (var isTakenAway = 0; isTakenAway < 2; isTakenAway++)
        {
            _clock.Advance(TimeSpan.FromHours(7));
            thing.GetInteraction()!.SetInteraction();
            Assert.Equal((false, true), (body.Find(fresh)!.Active, body.Find(mess)!.Active));

            thing.Interact();
            Assert.True(body.Find(mess)!.Active);
            if (isTakenAway == 1)
                thing.DetachFromRoomObject();
            else
                _clock.Advance(TimeSpan.FromSeconds(seconds));
            Assert.Equal((true, false), (body.Find(fresh)!.Active, body.Find(mess)!.Active));
            Assert.NotEqual(true, body.Find("leika")?.Active);
        }
    }

    private IRoomObjectLife Buy(RoomLifeType type)
    {
        var living = _life.MakeAndInitialize(type);
        Body(type).SetLifeObject(living, isManualPlacing: true);
        living.SetInRoomFlag(true);
        return living;
    }

    /// <summary>A thing whose model has the parts and clips that things of its kind have; each clip lasts 2 seconds.</summary>
    private RoomObject Body(RoomLifeType type)
    {
        var kind = TestKinds.Kind("a_2", (RoomBlockFlags.None, 0, 0, 0));
        kind.LifeType = (int)type;
        kind.Scene = _scene;
        var thing = (RoomObject)kind.CreateIRoomObject(RoomObjectVisualType.None, null, createVisuals: true);
        var body = thing.GetTransform()!;
        foreach (var name in (string[])["normal", "dry", "leika", "clean", "mess", "Toy", "Food3", "Hand"])
            body.Add(new Node(name) { Active = name is "normal" or "clean" });
        body.Find("Hand")!.Add(new Node("food_vfx_3") { Active = false });
        var pet = body.Add(new Node("pet"));
        pet.Animation = new ClipPlayer(pet);
        foreach (var name in (string[])["idle", "hungry", "sad", "joy", "play", "eat1", "eat3"])
            pet.Animation.Add(
                new Clip(name, [new("", NodeNumber.PositionX, new() { Keys = [new(), new() { Time = 2 }] })])
            );
        return thing;
    }
}
