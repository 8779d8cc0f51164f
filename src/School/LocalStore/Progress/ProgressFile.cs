using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// The progress of each account: in memory, and after every change in the account's file. Results that the server
/// doesn't know yet exist nowhere else.
/// </summary>
public sealed class ProgressFile(DataFolder folder, ISettings settings, RecordCodec codec, CrashReports crashReports)
    : IDisposable
{
    private const string ProgressKey = "ProgressVersion";
    private const string Version = "3.25";

    private readonly Dictionary<int, UserProgress> _progress = [];
    private readonly WriteQueue _writes = new(crashReports.Report);

    public UserProgress GetUserProgress(int userId)
    {
        if (!_progress.TryGetValue(userId, out var progress))
            _progress.Add(userId, progress = Read(userId));
        return progress;
    }

    /// <summary>
    /// A full disk is reported and stops nobody: the results are still in memory, most of them on their way to the server,
    /// and the others are written with the next one or at the end.
    /// </summary>
    /// <returns>Whether the account's progress is safely on the disk.</returns>
    public async Task<bool> StoreUserProgress(UserProgress progress)
    {
        if (settings.GetText(ProgressKey) != Version)
        {
            // first, or a start after a killed process would take the file for one of another version
            settings.Set(ProgressKey, Version);
            settings.Flush();
        }
        var copy = progress.Copy();
        var isStored = await _writes.Write(PathOf(copy.UserID), () => codec.WritePlain(copy));
        if (isStored)
            Logger.Log("[ProgressManagerService] UserProgress was stored!");
        return isStored;
    }

    /// <summary>For an account that is no more.</summary>
    public void Remove(int userId)
    {
        _writes.Written.Wait();
        _progress.Remove(userId);
        if (!Directory.Exists(folder.At("UserDatas")))
            return;
        foreach (var file in Directory.GetFiles(folder.At("UserDatas"), $"{userId}Progress.bin*")) // damaged ones, too
            File.Delete(file);
    }

    public void Dispose()
    {
        foreach (var progress in _progress.Values.Where(progress => progress.HasUnsent))
            _writes.Write(PathOf(progress.UserID), () => codec.WritePlain(progress)); // the disk may have room by now
        _writes.Written.Wait();
    }

    private UserProgress Read(int userId)
    {
        var path = PathOf(userId);
        if (!File.Exists(path))
            return new() { UserID = userId };

        try
        {
            // the settings may have been lost alone
            if (settings.GetText(ProgressKey, missing: Version) == Version)
                return codec.ReadPlain<UserProgress>(File.ReadAllBytes(path));
        }
        catch (GraphFormatException e)
        {
            Logger.LogException(e);
        }
        DamagedFiles.SetAside(path, "with a child's results"); // the unsent ones can still be saved from it by hand
        return new() { UserID = userId };
    }

    private string PathOf(int userId) => folder.At("UserDatas", $"{userId}Progress.bin");
}
