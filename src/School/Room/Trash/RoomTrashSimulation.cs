/*
 * Keeps the time when the current child's room was last clean and lays trash there once that is
 * six hours ago. Load runs when the current child changes and reads the time from that child's
 * save; Save writes it. Setup must come before ShowTrash, which needs the room's storage, grid,
 * life and prototype, and Free lets go of them while the time stays. RoomBrooming restarts the
 * clock through ResetTrashTime once no trash is left.
 */
using Microsoft.Xna.Framework;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// Six hours after the room was last clean, trash lies there. The clock goes by the current child, whether its room is
/// open or not.
/// </summary>
public sealed class RoomTrashSimulation : IRoomTrashSimulation, IDisposable
{
    private const string FileName = "trash";
    private const string Magic = "rts";
    private const int Version = 1;
    private const float TrashInterval = 21600;
    private const int MostPieces = 3;
    /// <summary>
    /// Ends the search in a room without a free cell, where it would otherwise run on for good.
    /// </summary>
    private const int Tries = 1024;

    private readonly ICurrentCoreGetter<IChild> _childGetter;
    private readonly RoomPaths _paths;
    private readonly TimeProvider _clock;
    private readonly Random _random;
    private IRoomStorage? _storage;
    private IRoomGrid? _grid;
    private IRoomLife? _life;
    private IRoomObjectPrototype? _trashPrototype;

    /// <summary>When the room was last clean, in UTC ticks; 0 before the first visit.</summary>
    private long _startTime;

    public RoomTrashSimulation(
        ICurrentCoreGetter<IChild> childGetter,
        RoomPaths paths,
        TimeProvider clock,
        Random random
    )
    {
        (_childGetter, _paths, _clock, _random) = (childGetter, paths, clock, random);
        childGetter.ValueChanged += Load;
    }

    public void Setup(IRoomStore store, IRoomStorage storage, IRoomGrid grid, IRoomLife life)
    {
        (_storage, _grid, _life) = (storage, grid, life);
        _trashPrototype = store.FindPrototype("trash");
    }

    public float GetTrashInterval() => TrashInterval;

    /// <summary>
    /// In seconds, and 0 when the clock was set back behind the start.
    /// </summary>
    public float GetAwayTime() =>
        Math.Max(0, (float)TimeSpan.FromTicks(_clock.GetUtcNow().UtcTicks - _startTime).TotalSeconds);

    public void ResetTrashTime() => _startTime = _clock.GetUtcNow().UtcTicks;

    /// <summary>Fills the room up to three pieces when it was not clean for long.</summary>
    public void ShowTrash()
    {
        // On a first visit the clock starts now, so trash comes six hours later; a start of 0
        // would otherwise count as ages ago.
        if (_startTime <= 0)
            ResetTrashTime();
        if (GetAwayTime() < TrashInterval)
            return;

        var lying = _storage!
            .GetObjects()
            .Count(thing => thing.GetPrototype()?.Subcategory == (int)RoomObjectSubCategory.HiddenTrash);
        // With one piece lying, two are added; a piece for which no place is found is left out.
        for (var i = lying; i < MostPieces; i++)
        {
            if (NewTrashLocation() is { } place)
                Drop(place);
        }
    }

    public void Save()
    {
        if (_childGetter.Value is not { } child)
            return;
        using var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write(Magic);
        writer.Write(Version);
        writer.Write(_startTime);
        _paths.Write(child.ID, FileName, bytes.ToArray());
    }

    /// <summary>Without a sound file the clock is not set: it must not go on with the time of another child.</summary>
    public void Load()
    {
        // Cleared first, and set again only by the last read below, so a failure at any step
        // leaves 0 and the next ShowTrash starts the clock anew.
        _startTime = 0;
        if (_childGetter.Value is not { } child || !File.Exists(PathOf(child)))
            return;
        try
        {
            using var reader = new BinaryReader(new MemoryStream(File.ReadAllBytes(PathOf(child))));
            if (reader.ReadString() != Magic)
                throw new InvalidDataException("RoomTrash: Header's magic mismatch");
            // Only moves the reader past the version to the ticks.
            reader.ReadInt32();
            _startTime = reader.ReadInt64();
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException or FormatException)
        {
            Logger.LogError(damage.ToString());
        }
    }

    public void DeleteSave()
    {
        if (_childGetter.Value is { } child && File.Exists(PathOf(child)))
            File.Delete(PathOf(child));
        _startTime = 0;
    }

    public void Free()
    {
        _trashPrototype?.Free();
        (_trashPrototype, _storage, _grid, _life) = (null, null, null, null);
    }

    public void Dispose() => _childGetter.ValueChanged -= Load;

    private string PathOf(IChild child) => Path.Combine(_paths.GetSaveDirectoryPath(child.ID), FileName);

    /// <summary>Any free cell of the floor, but none right at the walls.</summary>
    private Point? NewTrashLocation()
    {
        _storage!.GetSize(out var width, out var length);
        for (var i = 0; i < Tries; i++)
        {
            // Next excludes its upper end: a width of 8 gives 1 to 7, so row 0 is left out. Height
            // 1, tested below, is the layer in which the broom moves.
            var place = new Point(_random.Next(1, width), _random.Next(1, length));
            if (_grid!.GetSpace().GetBlockAt(place.X, 1, place.Y) is null)
                return place;
        }
        return null;
    }

    private void Drop(Point place)
    {
        var life = _life!.MakeAndInitialize(RoomLifeType.Trash);
        var trash = _trashPrototype!.CreateIRoomObject(RoomObjectVisualType.Animate, life, createVisuals: true);
        trash.SetGrid(_grid);
        trash.AttachToGrid();
        trash.SetLocation(place.X, 1, place.Y);
        // From here on ShowTrash counts the piece and the broom can find it, as both search the
        // storage.
        _storage!.AddObject(trash);
    }
}
