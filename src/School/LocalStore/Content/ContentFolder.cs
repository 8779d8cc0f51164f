using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>The device's copies of content records: the very bytes that the server sent, one file for each id.</summary>
public sealed class ContentFolder(DataFolder data)
{
    public string PathOf(int id) => data.At("ContentData", $"{id}.bin");

    /// <summary>None when there is no such file, or none that can be read: then the server is asked for it.</summary>
    public static byte[]? TryRead(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllBytes(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogException($"{path}: {e.Message}");
            return null;
        }
    }

    /// <summary>A record that can't be kept is still a record: it will be fetched again.</summary>
    /// <returns>What went wrong, or none.</returns>
    public static Exception? TrySave(string path, byte[] stored) => Try(() => WholeFile.Write(path, stored));

    /// <inheritdoc cref="TrySave"/>
    public static Exception? Try(Action save)
    {
        try
        {
            save();
            return null;
        }
        catch (Exception e) when (e is DirectoryNotFoundException or FileNotFoundException)
        {
            Logger.LogWarning($"Its week has just left the device: {e.Message}");
            return e;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogException($"A record can't be kept: {e.Message}");
            return e;
        }
    }
}
