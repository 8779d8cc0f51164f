using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Zorvishek.Engine.Storage;

/// <summary>
/// The folder that keeps the program's files between runs. A family's names and progress are nobody else's business, so
/// it is closed to other users.
/// </summary>
public sealed partial class DataFolder : IDisposable
{
    /// <summary>The system's word for a file that finds no room, in <see cref="Exception.HResult"/>.</summary>
    public const int FullDisk = 28;

    /// <summary>The system's word for a file that another process holds.</summary>
    private const int IsHeld = 11;

    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    private FileStream? _claim;

    public DataFolder(string path)
    {
        FullPath = Path.GetFullPath(path);
        try
        {
            Directory.CreateDirectory(FullPath, Owner);
            if (File.GetUnixFileMode(FullPath) != Owner)
                File.SetUnixFileMode(FullPath, Owner);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // somebody else's, who decides, or impossible: whoever needs it tells the family
            ProgramLog.Write(LogKind.Warning, $"{FullPath} is no folder of ours alone: {e.Message}");
        }
    }

    public string FullPath { get; }

    /// <summary>
    /// Two programs would overwrite each other's results, so the first keeps the folder to itself for as long as it lives.
    /// </summary>
    /// <returns>False while another program has it.</returns>
    public bool TryClaim()
    {
        try
        {
            _claim = new FileStream(At("in-use"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
        }
        catch (IOException e) when (e.HResult == IsHeld)
        {
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            ProgramLog.Write(LogKind.Warning, $"Nobody can be kept from {FullPath}: {e.Message}");
        }
        return true;
    }

    public void Dispose() => _claim?.Dispose();

    /// <summary>
    /// Removes what a killed program was writing: files get their names only when they are whole. Another program may be
    /// writing now, so only older ones go.
    /// </summary>
    public void RemoveUnfinished()
    {
        var start = Process.GetCurrentProcess().StartTime;
        var all = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        foreach (var file in new DirectoryInfo(FullPath).EnumerateFiles("*.tmp", all))
        {
            if (file.LastWriteTime < start && UnfinishedName().IsMatch(file.Name))
                file.Delete();
        }
    }

    [GeneratedRegex(@"\.[0-9a-f]{32}\.tmp$")]
    private static partial Regex UnfinishedName();

    public string At(params ReadOnlySpan<string> parts) => Path.Combine([FullPath, .. parts]);
}
