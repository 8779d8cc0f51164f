using Zorvishek.Engine.Sound;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Loads a sound that may still be on its way to the disk.</summary>
public static class SoundUploader
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(0.1);

    /// <summary>What can be heard of a record, which keeps it; none when it has no sound.</summary>
    public static async Task<SoundClip?> Load(SoundData record, TimeProvider time, CancellationToken cancel = default)
    {
        if (record.Clip is SoundClip loaded)
            return loaded;
        var clip =
            record.data is { Length: > 0 } file ? await Try(Task.Run(() => SoundClip.Read(file, record.Name ?? "")))
            : record.FilePath is { } path ? await Load(path, time, cancel)
            : null;
        record.Clip = clip;
        return clip;
    }

    /// <summary>None when there is no such file, or no sound in it.</summary>
    public static async Task<SoundClip?> Load(string path, TimeProvider time, CancellationToken cancel = default)
    {
        for (var end = time.GetUtcNow() + s_patience; !File.Exists(path) && time.GetUtcNow() < end; )
            await Task.Delay(s_pause, time, cancel);
        return await Try(SoundClip.Load(path, cancel));
    }

    private static async Task<SoundClip?> Try(Task<SoundClip> reading)
    {
        try
        {
            return await reading;
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Logger.LogError(failure.Message);
            return null;
        }
    }
}
