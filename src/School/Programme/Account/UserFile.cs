using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Keeps the account on the device, so that the program starts without a network.</summary>
public sealed class UserFile(DataFolder folder, ISettings settings, RecordCodec codec)
{
    private const string UserIdKey = "UserId";

    /// <summary>This account is the one that a start without a network would find.</summary>
    public bool Holds(IUser user) => settings.GetInt(UserIdKey) == user.ID && File.Exists(PathOf(user.ID));

    public void Save(User user)
    {
        Logger.Log("<color=blue><b>[User]</b> Resaving user to user.bin </color>");
        try
        {
            user.Children.ForEach(child => child.Save()); // sets the games aside: they are files of their own
            WholeFile.Write(PathOf(user.ID), codec.WritePlain(user));
            if (settings.GetInt(UserIdKey) != user.ID)
            {
                settings.Set(UserIdKey, user.ID);
                settings.Flush();
            }
            Logger.Log("<color=blue><b>[User]</b> Saved user to user.bin </color>");
        }
        catch (Exception e)
        {
            // whoever saves is on his way elsewhere; the file of the last time still stands
            Logger.LogException(e);
            Logger.Log($"<color=blue><b>[User]</b> User not saved to user.bin: {e.Message}</color>");
        }
        finally
        {
            user.Children.ForEach(child => child.Reset());
        }
    }

    /// <summary>The account without its services and without a current child; none when nothing readable is there.</summary>
    public User? NewLoad()
    {
        Logger.Log("<color=blue><b>[User]</b> Loading user from user.bin </color>");
        return FindFiles().Select(Read).FirstOrDefault(user => user is not null);
    }

    public void TryToClearUserData()
    {
        foreach (var file in FindFiles())
            File.Delete(file);
        settings.Delete(UserIdKey);
        settings.Flush();
        Logger.Log("<color=blue><b>[User]</b> User.bin deleted</color>");
    }

    /// <summary>One, unless the settings were lost: then whoever was here last comes first.</summary>
    private string[] FindFiles()
    {
        if (settings.Has(UserIdKey))
            return [.. new[] { PathOf(settings.GetInt(UserIdKey)) }.Where(File.Exists)];
        var accounts = new DirectoryInfo(folder.At("UsersData"));
        return accounts.Exists
            ? [.. accounts.GetFiles("*.bin").OrderByDescending(file => file.LastWriteTimeUtc).Select(f => f.FullName)]
            : [];
    }

    private User? Read(string path)
    {
        try
        {
            return codec.ReadPlain<User>(File.ReadAllBytes(path));
        }
        catch (Exception e) when (e is GraphFormatException or IOException or UnauthorizedAccessException)
        {
            Logger.LogException(e);
            return null;
        }
    }

    private string PathOf(int id) => folder.At("UsersData", $"{id}.bin");
}
