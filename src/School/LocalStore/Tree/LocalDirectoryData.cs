using System.Text.Json.Serialization;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>A folder of the tree. Its place follows from the folder above it and is never stored.</summary>
public abstract class LocalDirectoryData
{
    [JsonIgnore]
    public string DirectoryPath { get; private set; } = "";

    protected abstract string LocalName { get; }

    /// <summary>What lies in this folder.</summary>
    protected virtual IEnumerable<LocalDirectoryData?> Content => [];

    public void Initialize(string parentDirectoryPath)
    {
        DirectoryPath = Path.Combine(parentDirectoryPath, LocalName);
        foreach (var one in Content)
            one?.Initialize(DirectoryPath);
    }

    public void DeleteFolder()
    {
        try
        {
            if (Directory.Exists(DirectoryPath))
                Directory.Delete(DirectoryPath, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // a file that was just being written: whole as it is, it will be found again or goes with its week
            Logger.LogWarning(e);
        }
    }

    protected T Add<T>(List<T> list, T made)
        where T : LocalDirectoryData
    {
        made.Initialize(DirectoryPath);
        list.Add(made);
        return made;
    }
}

/// <summary>A folder, or a file entry, for something with a server id.</summary>
public abstract class LocalIdData : LocalDirectoryData
{
    [JsonPropertyOrder(-1)]
    public int Id { get; init; }
}

/// <summary>A file in the folder above it, named by its id.</summary>
public abstract class LocalFileData : LocalIdData
{
    [JsonIgnore]
    public string FilePath => Path.Combine(DirectoryPath, Id + Extension);

    protected override string LocalName => "";
    protected abstract string Extension { get; }
}
