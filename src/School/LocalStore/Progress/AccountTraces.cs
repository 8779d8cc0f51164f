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
                var room = folder.At("Room", child.ID.ToString(CultureInfo.InvariantCulture));
                if (Directory.Exists(room))
                    Directory.Delete(room, recursive: true);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogException(e);
        }
        ProgramLog.Forget(); // it has their names
    }
}
