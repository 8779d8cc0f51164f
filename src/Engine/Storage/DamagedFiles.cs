using System.Collections.Concurrent;

namespace Zorvishek.Engine.Storage;

/// <summary>
/// Files that nobody could read any more. Each is kept beside the new one, so that nothing is lost and the program
/// starts; the user is told when there is a screen for it.
/// </summary>
public static class DamagedFiles
{
    private static readonly ConcurrentQueue<DamagedFile> s_untold = [];

    public static void SetAside(string path, string why)
    {
        var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        File.Move(path, aside, overwrite: true);
        Tell(aside, why);
    }

    /// <summary>For a file that somebody else has set aside.</summary>
    /// <param name="copied">From when the copy is that has taken its place.</param>
    public static void Tell(string aside, string why, DateTime? copied = null)
    {
        ProgramLog.Write(LogKind.Error, $"A file was damaged {why}. It is kept as {aside}.");
        s_untold.Enqueue(new(aside, copied));
    }

    /// <summary>The next one that the user has not heard of.</summary>
    public static DamagedFile? TakeUntold() => s_untold.TryDequeue(out var file) ? file : null;
}

public sealed record DamagedFile(string Path, DateTime? Copied);
