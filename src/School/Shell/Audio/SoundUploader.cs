using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Loads a sound that may still be on its way to the disk.</summary>
public static class SoundUploader
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan s_pause = TimeSpan.FromSeconds(0.1);

    /// <summary>None when there is no such file, or no sound in it.</summary>
    public static async Task<SoundClip?> Load(string path, TimeProvider time, CancellationToken cancel = default)
    {
        for (var end = time.GetUtcNow() + s_patience; !File.Exists(path) && time.GetUtcNow() < end; )
            await Task.Delay(s_pause, time, cancel);
        try
        {
            return await SoundClip.Load(path, cancel);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Logger.LogError(failure.Message);
            return null;
        }
    }
}
