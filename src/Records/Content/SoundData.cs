namespace Zorvishek.Records;

/// <summary>One sound file. It plays from the file at <see cref="ContentData.FilePath"/>.</summary>
[StoredAs("Assets.Scripts.Common.Data.SoundData")]
public class SoundData : ContentData, IRecordKind, ICloneable, IStoredHooks
{
    public static new IReadOnlyList<string> MetaTags => [.. ContentData.MetaTags, nameof(SoundData)];

    private static readonly string[] _kinds = [".ogg", ".wav"];

    public byte[]? data;

    public int SamplesLength { get; set; }
    public int Channels { get; set; }

    /// <summary>In Hz.</summary>
    public int Frequency { get; set; }

    /// <summary>With its dot.</summary>
    public string Extension { get; set; } = "";

    /// <summary>Its id with its kind. None for an unknown kind: that text comes from outside and may not choose a path.</summary>
    public string? FileName => _kinds.Contains(Extension, StringComparer.OrdinalIgnoreCase) ? $"{ID}{Extension}" : null;

    /// <summary>What the engine loaded of the file, freed with the record's pictures.</summary>
    [NotStored]
    public IDisposable? Clip { get; set; }

    public object Clone() => MemberwiseClone();

    /// <summary>Under the name that its id and its kind of file give it.</summary>
    public void MoveToDirectoryPath(string directory) =>
        MoveToFullPath(
            Path.Combine(
                directory,
                FileName ?? throw new InvalidOperationException($"Sound {ID} is no known kind of file.")
            )
        );

    public void MoveToFullPath(string path)
    {
        File.Move(_path!, path);
        _path = path;
    }

    /// <summary>The file is the sound: staff may have chosen another one since the record was read.</summary>
    void IStoredHooks.OnSerializing()
    {
        if (!File.Exists(_path))
            return;
        data = File.ReadAllBytes(_path);
        Extension = Path.GetExtension(_path);
    }
}
