using Zorvishek.Records;
using Zorvishek.Records.Graphs;

namespace Zorvishek.School.Room;

/// <summary>The file "room" of a child's folder.</summary>
public sealed class RoomSaveFile(RecordCodec codec, RoomPaths paths)
{
    internal const string FileName = "room";

    public void Write(int childID, RoomSave save)
    {
        paths.Write(childID, FileName, codec.WritePlain(save));
        File.Delete(OldCounts(childID));
    }

    /// <summary>None when the child has no room yet, or lost it: then it is empty.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public RoomSave? Read(int childID)
    {
        var path = Path.Combine(paths.GetSaveDirectoryPath(childID), FileName);
        if (!File.Exists(path))
            return null;
        try
        {
            var save = Checked(codec.ReadPlain<RoomSave>(File.ReadAllBytes(path)));
            return save.Width == 0 || save.ObjectsCount == 0 ? null : WithOldCounts(childID, save);
        }
        catch (Exception damage) when (damage is GraphFormatException or EndOfStreamException or FormatException)
        {
            throw new InvalidDataException("The room's file is damaged.", damage);
        }
    }

    private string OldCounts(int childID) => Path.Combine(paths.GetSaveDirectoryPath(childID), "bought");

    /// <summary>
    /// Earlier versions counted in a file of its own what was given for tickets: in the room stood neither tiles nor feed nor
    /// more room, and the child would get them twice.
    /// </summary>
    private RoomSave WithOldCounts(int childID, RoomSave save)
    {
        if (!File.Exists(OldCounts(childID)))
            return save;
        List<string> bought = [.. save.BoughtObjects ?? []];
        var counts = new BinaryReader(new MemoryStream(File.ReadAllBytes(OldCounts(childID))));
        try
        {
            for (var left = counts.ReadInt32(); left > 0; left--)
            {
                var (thing, count) = (counts.ReadString(), counts.ReadInt32());
                bought.AddRange(Enumerable.Repeat(thing, Math.Max(0, count - bought.Count(name => name == thing))));
            }
        }
        catch (Exception damage) when (damage is EndOfStreamException or FormatException) { } // the room itself is sound
        return save with { BoughtObjects = [.. bought], BoughtObjectsCount = bought.Count };
    }

    private static RoomSave Checked(RoomSave save)
    {
        var things = (save.Objects ?? []).Concat(save.RemovedObjects ?? []);
        var isSound =
            save is { Width: >= 0, Length: >= 0 }
            && (save.Width > 0) == (save.Length > 0)
            && save.ObjectsCount == (save.Objects?.Length ?? 0)
            && save.RemovedObjectsCount == (save.RemovedObjects?.Length ?? 0)
            && save.BoughtObjectsCount == (save.BoughtObjects?.Length ?? 0)
            && save.FloorAndWallOverridesCount == (save.FloorAndWallsOverrides?.Length ?? 0)
            && things.All(thing => thing.Direction is >= 0 and <= 3);
        return isSound ? save : throw new InvalidDataException("The room's file contradicts itself.");
    }
}
