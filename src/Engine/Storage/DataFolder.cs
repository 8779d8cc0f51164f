namespace Zorvishek.Engine.Storage;

/// <summary>The folder that keeps the program's files between runs.</summary>
public sealed class DataFolder
{
    public DataFolder(string path)
    {
        FullPath = Path.GetFullPath(path);
        Directory.CreateDirectory(FullPath);
    }

    public string FullPath { get; }

    public string At(params ReadOnlySpan<string> parts) => Path.Combine([FullPath, .. parts]);
}
