using Zorvishek.Records;
using Zorvishek.Records.Graphs;

namespace Zorvishek.School.Room;

/// <summary>The file "room" of a child's folder.</summary>
public sealed class RoomSaveFile(RecordCodec codec, RoomPaths paths)
{
    private const string FileName = "room";

    public void Write(int childID, RoomSave save) => paths.Write(childID, FileName, codec.WritePlain(save));

    /// <summary>None when the child has no room yet.</summary>
    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public RoomSave? Read(int childID)
    {
        var path = Path.Combine(paths.GetSaveDirectoryPath(childID), FileName);
        if (!File.Exists(path))
            return null;
        try
        {
            return Checked(codec.ReadPlain<RoomSave>(File.ReadAllBytes(path)));
        }
        catch (GraphFormatException damage)
        {
            throw new InvalidDataException("The room's file is damaged.", damage);
        }
    }

    /// <summary>A room of no size is let through: it stands for a lost one, and the controller makes a new one.</summary>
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
