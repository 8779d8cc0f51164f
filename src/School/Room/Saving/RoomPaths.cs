using System.Globalization;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Each child's room has a folder of its own on the device.</summary>
public sealed class RoomPaths(DataFolder data)
{
    /// <summary>What is written while several files belong together.</summary>
    private Dictionary<string, byte[]>? _together;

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
        if (_together is not null)
        {
            _together[name] = content;
            return;
        }
        var path = MakeFileSavePathAndDirectories(childID, name);
        if (!File.Exists(path) || !File.ReadAllBytes(path).AsSpan().SequenceEqual(content))
            WholeFile.Write(path, content);
    }

    /// <summary>
    /// Wherever the program is killed, all that <paramref name="write"/> writes is there at the next opening, or none of
    /// it: what was paid must not part from what was bought.
    /// </summary>
    public void WriteTogether(int childID, Action write)
    {
        _together = [];
        try
        {
            write();
            GetSaveDirectory(childID);
            WholeFile.Write(Begun(childID), RoomBundle.Pack(_together));
        }
        finally
        {
            _together = null;
        }
        FinishWriting(childID);
    }

    /// <summary>To be called before the room is read.</summary>
    public void FinishWriting(int childID)
    {
        if (!File.Exists(Begun(childID)))
            return;
        try
        {
            foreach (var (name, content) in RoomBundle.Unpack(File.ReadAllBytes(Begun(childID))))
                Write(childID, name, content);
        }
        catch (InvalidDataException damage)
        {
            Logger.LogError($"{damage}"); // the room stays as it was
        }
        File.Delete(Begun(childID));
    }

    /// <summary>The room's own file comes last: until it is there, the room is the old one.</summary>
    public void Replace(int childID, IReadOnlyDictionary<string, byte[]> files)
    {
        foreach (var (name, content) in files.OrderBy(file => file.Key == "room"))
            Write(childID, name, content);
        foreach (var file in Directory.GetFiles(GetSaveDirectory(childID)))
        {
            if (!files.ContainsKey(Path.GetFileName(file)))
                File.Delete(file);
        }
    }

    /// <summary>Beside the folder, for all that is in it belongs to the room.</summary>
    public string KnownCopies(int childID) => GetSaveDirectoryPath(childID) + ".known";

    private string Begun(int childID) => GetSaveDirectoryPath(childID) + ".begun";
}
