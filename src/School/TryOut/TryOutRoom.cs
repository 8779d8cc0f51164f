/*
 * Furnishes a room for the current child and offers put-aside things on a shelf from which they
 * can be brought in. OnCreated writes a first save if the child has none, with furniture, living
 * things, the put-aside list and stores of floors and walls, and then stocks feed. OnFrame follows
 * the storage and rebuilds the shelf when its contents change. A press on a shelf button goes to
 * Bring, which picks the manipulator call that suits the kind.
 */
using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.Room;

namespace Zorvishek.School;

/// <summary>
/// The sample child's room, furnished, with a shelf of things that are put aside for it. A tap on one brings it into the
/// room.
/// </summary>
public sealed class TryOutRoom : IHasContent, ICreated, IFrameStep
{
    /// <summary>Kind, root and facing.</summary>
    private static readonly (string Name, int X, int Y, int Z, RoomDirection Facing)[] s_things =
    [
        ("bed_4", 1, 1, 0, RoomDirection.North),
        ("friend_1", 1, 2, 2, RoomDirection.North),
        ("picture_5", 1, 1, 0, RoomDirection.North),
        ("window_2", 5, 1, 0, RoomDirection.North),
        ("curtain_4", 5, 1, 0, RoomDirection.North),
        ("storage_2", 9, 1, 0, RoomDirection.North),
        ("clock_3", 0, 1, 2, RoomDirection.East),
        ("table_1", 0, 1, 7, RoomDirection.East),
        ("lamp_table_1", 0, 2, 5, RoomDirection.North),
        ("friend_4", 1, 2, 7, RoomDirection.North),
        ("poster_1", 0, 1, 7, RoomDirection.East),
        ("chair_3", 2, 1, 6, RoomDirection.West),
        ("door_2", 0, 1, 11, RoomDirection.East),
        ("carpet_2", 5, 1, 5, RoomDirection.North),
        ("stool_2", 11, 1, 5, RoomDirection.North),
        ("rocking_1", 4, 1, 10, RoomDirection.North),
    ];

    /// <summary>
    /// Kept apart from s_things because each of these also needs a life object, made from its Type
    /// when the save is put together.
    /// </summary>
    private static readonly (string Name, RoomLifeType Type, int X, int Y, int Z, RoomDirection Facing)[] s_living =
    [
        ("dog_1", RoomLifeType.Dog, 7, 1, 6, RoomDirection.North),
        ("cat_1", RoomLifeType.Cat, 10, 1, 7, RoomDirection.East),
        ("parrot_1", RoomLifeType.Bird, 3, 1, 3, RoomDirection.North),
        ("fish_1", RoomLifeType.Fish, 7, 1, 1, RoomDirection.North),
        ("flower_palm_1", RoomLifeType.Flower, 11, 1, 2, RoomDirection.North),
        ("toybox_1", RoomLifeType.Messable, 10, 1, 10, RoomDirection.North),
        ("ball_2", RoomLifeType.Ball, 6, 1, 11, RoomDirection.North),
    ];

    /// <summary>
    /// Names alone, as a thing that is put aside has no place or facing in the room.
    /// </summary>
    private static readonly string[] s_aside =
    [
        "sofa_1",
        "table_2",
        "friend_2",
        "lamp_floor_2",
        "picture_3",
        "window_4",
        "curtain_2",
        "fruits_1",
    ];

    private readonly IRoomStorage _storage;
    private readonly IRoomManipulator _manipulator;
    private readonly IRoomLife _life;
    private readonly RoomSaveFile _file;
    private readonly ICurrentCoreGetter<IChild> _child;
    private readonly HorizontalStackPanel _shelf;
    /// <summary>
    /// The prototypes the present shelf buttons were made for. OnFrame compares against it to see
    /// whether anything changed.
    /// </summary>
    private IRoomObjectPrototype[] _shown = [];

    public TryOutRoom(
        IRoomStorage storage,
        IRoomManipulator manipulator,
        IRoomLife life,
        RoomSaveFile file,
        ICurrentCoreGetter<IChild> child
    )
    {
        (_storage, _manipulator, _life, _file, _child) = (storage, manipulator, life, file, child);
        var layout = Layout.Load("TryOutRoom");
        Content = layout.Root;
        _shelf = layout.Find<HorizontalStackPanel>("Shelf");
    }

    public Widget Content { get; }

    public void OnCreated()
    {
        // Leaves without a child, and also when a save can be read, so a room that was changed is
        // not furnished over again.
        if (_child.Value is not { } child || _file.Read(child.ID) is not null)
            return;
        var save = RoomSave.MakeDefaultSave();
        // The life has to know the child before MakeAndInitialize is called for the living things
        // below.
        _life.Init();
        _life.SetChild(child);
        // The default objects stay in front and the furnishings follow. The spreads are worked out
        // here at once, so each life object is made once and its id is in the save before it is
        // written.
        save.Objects =
        [
            .. save.Objects!,
            .. s_things.Select(thing => Stand(thing.Name, thing.X, thing.Y, thing.Z, thing.Facing)),
            .. s_living.Select(thing =>
                Stand(thing.Name, thing.X, thing.Y, thing.Z, thing.Facing, _life.MakeAndInitialize(thing.Type))
            ),
        ];
        // The save holds counts beside its arrays, so each is set from the finished array. Adding
        // a thing to the lists above needs no further change.
        save.ObjectsCount = save.Objects.Length;
        save.RemovedObjects = [.. s_aside.Select(name => new RoomSave.SavedObject { Name = name })];
        save.RemovedObjectsCount = save.RemovedObjects.Length;
        // Stores four of one floor and three of one wall, which the shelf offers after the
        // put-aside objects.
        save.FloorAndWallsOverrides =
        [
            new() { PrototypeName = "floor_3", Count = 4 },
            new() { PrototypeName = "wall_00", Count = 3 },
        ];
        save.FloorAndWallOverridesCount = save.FloorAndWallsOverrides.Length;
        _file.Write(child.ID, save);
        StockFeed();
    }

    public void OnFrame()
    {
        // Closed while a placement is under way or a tile is held, so a second thing can't be
        // begun on top of the first.
        _shelf.Enabled = !_manipulator.IsPlacementInProgress() && _manipulator.GetTile() is null;
        // Two put-aside things of the same kind appear twice here and so get two buttons.
        IRoomObjectPrototype[] aside =
        [
            .. _storage.GetRemovedObjects().Select(thing => thing.GetPrototype()!),
            .. _storage.GetFloorAndWallStoredPrototypes(),
        ];
        // Order counts in the comparison. Without this exit the buttons would be made anew on each
        // frame, and a press begun on one could not end on it.
        if (aside.SequenceEqual(_shown))
            return;
        _shown = aside;
        _shelf.Widgets.Clear();
        foreach (var kind in aside)
            _shelf.Widgets.Add(Button(kind));
    }

    /// <summary>
    /// Describes one thing for the save. Without a life object the id is 0, as for plain furniture.
    /// </summary>
    private static RoomSave.SavedObject Stand(
        string name,
        int x,
        int y,
        int z,
        RoomDirection facing,
        IRoomObjectLife? living = null
    ) =>
        new()
        {
            Name = name,
            X = x,
            Y = y,
            Z = z,
            Direction = (sbyte)facing,
            LifeObjectID = living?.GetUniqueID() ?? 0,
        };

    /// <summary>One portion of each; the fish have none.</summary>
    private void StockFeed()
    {
        // Feed kinds are numbered from 0, so a count of 3 adds 0, 1 and 2. SaveAll follows once
        // for all of it.
        foreach (var pet in (RoomLifeType[])[RoomLifeType.Dog, RoomLifeType.Cat, RoomLifeType.Bird])
            for (var feed = 0; feed < _life.GetFeedTypeCount(pet); feed++)
                _life.AddFeed(pet, feed);
        _life.SaveAll();
    }

    private PressButton Button(IRoomObjectPrototype kind)
    {
        // The preview has to be built before its texture is asked for below.
        kind.BuildPreview();
        var button = new PressButton("tile")
        {
            Width = 132,
            Height = 148,
            Content = new PictureBox
            {
                Surface = kind.GetBuiltPreviewTexture(),
                Width = 100,
                Height = 100,
            },
        };
        button.Click += (_, _) => Bring(kind);
        return button;
    }

    /// <summary>
    /// Starts bringing one thing of this kind back, by the way that suits its subcategory.
    /// </summary>
    private void Bring(IRoomObjectPrototype kind)
    {
        // Floors and walls are stored as prototypes and not among the removed objects, so they
        // must return here: First below would find no match for them and throw.
        switch ((RoomObjectSubCategory)kind.Subcategory)
        {
            case RoomObjectSubCategory.RepairsFloor:
                _manipulator.BeginFloorReplacement(kind);
                return;
            case RoomObjectSubCategory.RepairsWall:
                _manipulator.BeginWallReplacement(kind);
                return;
        }
        // A button knows the kind and not the single thing, so of several alike the first in the
        // storage is taken.
        var thing = _storage.GetRemovedObjects().First(thing => thing.GetPrototype() == kind);
        // Curtains have a call of their own, while other things begin a manipulation in which they
        // are placed.
        if (kind.Subcategory == (int)RoomObjectSubCategory.VariousCurtain)
            _manipulator.RestoreCurtain(thing);
        else
            _manipulator.BeginRestoreManipulation(thing);
    }
}

/// <summary>
/// Takes in the whole room module and adds the try-out page on top, so the page works on the
/// services registered there.
/// </summary>
public sealed class TryOutRoomInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<RoomMiniGameInstaller>();
        builder.RegisterType<TryOutRoom>().SingleInstance();
    }
}
