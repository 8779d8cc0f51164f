/*
 * Furnishes a default room of the greatest size with the shop's things and logs those that find no
 * place. On start it loads the prototypes, creates the room, then takes the kinds in order of
 * subcategory. Stand tries each one at the positions that Places yields and stores it at the first
 * that is accepted. Earlier things affect where later ones can go, so the order matters.
 */
using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.School;

/// <summary>Every thing of the room's shop, each at the first place where the rules let it stand.</summary>
public sealed class TryOutThings(
    WorldView view,
    IRoomStore store,
    IRoomGrid grid,
    IRoomStorage storage,
    RoomRecorder recorder,
    SceneLife life
) : IHasContent, IStarted
{
    private const int Highest = 5;

    public Widget Content { get; } = view;

    public void OnStarted() =>
        life.Run(async ended =>
        {
            await store.LoadPrototypes(ended);
            var (width, length) = (RoomStorage.MaxWidthSize, RoomStorage.MaxLengthSize);
            recorder.CreateGame(RoomSave.MakeDefaultSave() with { Width = width, Length = length });
            // Curtains look for windows already in storage, so this order decides whether they
            // find any.
            foreach (var kind in store.GetPrototypes().OrderBy(kind => kind.Subcategory))
            {
                // Hidden kinds and floor and wall coverings are passed over without a warning.
                if (kind.Category is (int)RoomObjectMainCategory.Hidden || IsTile(kind))
                    continue;
                if (!Stand(kind))
                    Logger.LogWarning($"{kind.Name} stands nowhere.");
            }
        });

    private static bool IsTile(IRoomObjectPrototype kind) =>
        (RoomObjectSubCategory)kind.Subcategory
            is RoomObjectSubCategory.RepairsFloor
                or RoomObjectSubCategory.RepairsWall;

    /// <summary>
    /// Tries every place facing north before any facing east. Returns true once the thing is
    /// stored, or false after killing it, since its visuals already exist by then.
    /// </summary>
    private bool Stand(IRoomObjectPrototype kind)
    {
        var thing = kind.CreateIRoomObject(RoomObjectVisualType.AnimateIfAnimations, null, createVisuals: true);
        thing.SetGrid(grid);
        foreach (var facing in (RoomDirection[])[RoomDirection.North, RoomDirection.East])
        {
            thing.SetDirection(0, 0, facing);
            foreach (var (x, y, z) in Places(kind))
            {
                // The bounds come first, so CanSetLocation is not asked about places that reach
                // outside the room.
                if (!IsInside(thing, x, z) || !thing.CanSetLocation(x, y, z, out _))
                    continue;
                thing.AttachToGrid();
                thing.SetLocation(x, y, z);
                storage.AddObject(thing);
                return true;
            }
        }
        thing.Kill();
        return false;
    }

    /// <summary>Small things first look for a table, curtains for a window.</summary>
    private IEnumerable<(int X, int Y, int Z)> Places(IRoomObjectPrototype kind)
    {
        // Yields the root of each stored window that has exactly one block 4 above that root. The
        // query is lazy, but Stand stops reading as soon as it adds to the storage, so the list is
        // not changed under it.
        if (kind.Subcategory == (int)RoomObjectSubCategory.VariousCurtain)
            return storage
                .GetObjects()
                .Where(t => t.GetPrototype()!.Subcategory == (int)RoomObjectSubCategory.RepairsWindow)
                .Where(w => grid.GetSpace().GetBlocksAt(w.RootX, w.RootY + 4, w.RootZ).Count == 1)
                .Select(w => (w.RootX, w.RootY, w.RootZ));

        // Heights run downwards: 5, 4, 3, 2, 1 for things that may stand on top of others, only 1
        // for the rest. Height 0 is not tried.
        var highest = kind.GetFlags().HasFlag(RoomObjectFlags.PlaceOnTop) ? Highest : 1;
        return from y in Enumerable.Range(0, highest).Select(i => highest - i)
            from x in Enumerable.Range(0, RoomStorage.MaxWidthSize)
            from z in Enumerable.Range(0, RoomStorage.MaxLengthSize)
            select (x, y, z);
    }

    /// <summary>
    /// Moves each block from the thing's present root to the tried place: with the root at 2, a
    /// block at 3 and x = 0 lands at 1. Only width and length are checked, not height.
    /// </summary>
    private static bool IsInside(IRoomObject thing, int x, int z) =>
        thing
            .GetInternalSpace()
            .GetAllBlocks()
            .All(block =>
                x + block.X - thing.RootX is >= 0 and < RoomStorage.MaxWidthSize
                && z + block.Z - thing.RootZ is >= 0 and < RoomStorage.MaxLengthSize
            );
}

public sealed class TryOutThingsInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<RoomThingsInstaller>();
        builder.RegisterType<TryOutThings>().SingleInstance();
        builder.RegisterType<RoomDrag>().SingleInstance();
        builder.RegisterType<TryOutPages>().SingleInstance();
    }
}
