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
    /// Completes when the account's progress is safely on the disk. A full disk is reported and stops nobody: the
    /// results are still in memory, and most of them on their way to the server.
    /// </summary>
    public async Task StoreUserProgress(UserProgress progress)
    {
        if (settings.GetText(ProgressKey) != Version)
        {
            // first, or a start after a killed process would take the file for one of another version
            settings.Set(ProgressKey, Version);
            settings.Flush();
        }
        var copy = progress.Copy();
        if (await _writes.Write(PathOf(copy.UserID), () => codec.WritePlain(copy)))
            Logger.Log("[ProgressManagerService] UserProgress was stored!");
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

    public void Dispose() => _writes.Written.Wait();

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
