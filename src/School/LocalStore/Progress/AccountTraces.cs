using System.Globalization;
using Zorvishek.Engine;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>What the device keeps of an account and its children.</summary>
public sealed class AccountTraces(
    DataFolder folder,
    UsersContentLocalDataSaveLoader lessons,
    ProgressFile progress,
    VideoProgressSaveLoadService videos
)
{
    /// <summary>The server has removed the account.</summary>
    public void Remove(IUser user)
    {
        try
        {
            lessons.RemoveCurrentUser();
            progress.Remove(user.ID);
            foreach (var child in user.Children)
            {
                videos.TryRemoveProgress(child.ID);
                RemoveRoom(child.ID.ToString(CultureInfo.InvariantCulture));
            }
            // damaged files that were kept: nobody can take a single account out of them
            foreach (var kept in Directory.EnumerateFiles(folder.FullPath, "*.damaged-*", SearchOption.AllDirectories))
                File.Delete(kept);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogException(e);
        }
        ProgramLog.Forget(); // it has their names
    }

    /// <summary>Its folder, and what is noted of it beside.</summary>
    private void RemoveRoom(string childId)
    {
        var rooms = new DirectoryInfo(folder.At("Room"));
        if (!rooms.Exists)
            return;
        foreach (var file in rooms.GetFiles(childId + ".*"))
            file.Delete();
        foreach (var room in rooms.GetDirectories(childId))
            room.Delete(recursive: true);
    }
}
