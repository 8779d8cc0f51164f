using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>Removes what earlier versions left on the device. Runs before anything of it is read.</summary>
internal static class DataCleaner
{
    private const string OldOfflineKey = "OfflineContent";
    private const string ClearedKey = "UserLocalDataClearing";

    public static void Clean(DataFolder data, ISettings settings, string lessons)
    {
        if (settings.Has(OldOfflineKey))
        {
            settings.Delete(OldOfflineKey);
            TryDelete(data.At("Videos"));
        }
        // lost settings say nothing of an earlier version: what they forgot would be a whole download
        if (!settings.Has(ClearedKey) && (settings.IsNew || TryDelete(lessons)))
            settings.Set(ClearedKey, "");
    }

    private static bool TryDelete(string folder)
    {
        try
        {
            if (Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogException(e);
            return false;
        }
    }
}
