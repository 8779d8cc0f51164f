namespace Zorvishek.Engine.Storage;

/// <summary>
/// The folder that keeps the program's files between runs. A family's names and progress are nobody else's business, so
/// it is closed to other users.
/// </summary>
public sealed class DataFolder
{
    private const UnixFileMode Owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    public DataFolder(string path)
    {
        FullPath = Path.GetFullPath(path);
        Directory.CreateDirectory(FullPath, Owner);
        if (File.GetUnixFileMode(FullPath) != Owner)
            Close();
    }

    public string FullPath { get; }

    private void Close()
    {
        try
        {
            File.SetUnixFileMode(FullPath, Owner);
        }
        catch (UnauthorizedAccessException) // somebody else's, who decides
        {
            ProgramLog.Write(LogKind.Warning, $"Others may read {FullPath}.");
        }
    }

    public string At(params ReadOnlySpan<string> parts) => Path.Combine([FullPath, .. parts]);
}
