using System.Globalization;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Room;

/// <summary>Each child's room has a folder of its own on the device.</summary>
public sealed class RoomPaths(DataFolder data)
{
    public string GetSaveDirectoryPath(int childID) => data.At("Room", childID.ToString(CultureInfo.InvariantCulture));

    public string GetSaveDirectory(int childID) => Directory.CreateDirectory(GetSaveDirectoryPath(childID)).FullName;

    /// <summary>The place of one of the room's files; the folder is there afterwards.</summary>
    public string MakeFileSavePathAndDirectories(int childID, string name)
    {
        var path = Path.Combine(GetSaveDirectoryPath(childID), name);
        try
        {
            GetSaveDirectory(childID);
        }
        catch (IOException cause)
        {
            throw new IOException("Failed to create directories at " + path, cause);
        }
        return path;
    }

    /// <summary>Leaves a file alone that has this content already: most of a room stays as it was.</summary>
    public void Write(int childID, string name, byte[] content)
    {
        var path = MakeFileSavePathAndDirectories(childID, name);
        if (!File.Exists(path) || !File.ReadAllBytes(path).AsSpan().SequenceEqual(content))
            WholeFile.Write(path, content);
    }

    /// <summary>The room's own file comes last: until it is there, the room is the old one.</summary>
    public void Replace(int childID, IReadOnlyDictionary<string, byte[]> files)
    {
        foreach (var (name, content) in files.OrderBy(file => file.Key == RoomSaveFile.FileName))
            Write(childID, name, content);
        foreach (var file in Directory.GetFiles(GetSaveDirectory(childID)))
        {
            if (!files.ContainsKey(Path.GetFileName(file)))
                File.Delete(file);
        }
    }

    /// <summary>Beside the folder, for all that is in it belongs to the room.</summary>
    public string KnownCopies(int childID) => GetSaveDirectoryPath(childID) + ".known";
}
