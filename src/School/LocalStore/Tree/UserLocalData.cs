using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>What the device holds of one account's lessons.</summary>
public sealed class UserLocalData : LocalIdData
{
    public ChildrenLocalData ChildrenLocalData { get; init; } = new();

    protected override string LocalName => $"User{Id}";
    protected override IEnumerable<LocalDirectoryData> Content => [ChildrenLocalData];
}

public sealed class ChildrenLocalData : LocalDirectoryData
{
    public List<ChildLocalData> Children { get; init; } = [];

    protected override string LocalName => "Children";
    protected override IEnumerable<LocalDirectoryData> Content => Children;

    public ChildLocalData? Get(int id) => Children.Find(child => child.Id == id);

    public ChildLocalData Get(IChild child) =>
        Get(child.ID) ?? Add(Children, new() { Id = child.ID, Name = child.Name ?? "" });
}

public sealed class ChildLocalData : LocalIdData
{
    /// <summary>Its recordings lie here too, and go when it changes.</summary>
    public string Name { get; set; } = "";
    public VoicesLocalData VoicesLocalData { get; init; } = new();
    public CoursesLocalData CoursesLocalData { get; init; } = new();

    protected override string LocalName => $"Child{Id}";
    protected override IEnumerable<LocalDirectoryData> Content => [VoicesLocalData, CoursesLocalData];

    public void TryMerge(IChild child)
    {
        if (Name == (child.Name ?? ""))
            return;
        Name = child.Name ?? "";
        VoicesLocalData.Clear();
    }
}

/// <summary>The recordings of the child's name.</summary>
public sealed class VoicesLocalData : LocalDirectoryData
{
    public List<VoiceLocalData> SoundsLocalData { get; init; } = [];

    protected override string LocalName => "VoiceSounds";
    protected override IEnumerable<LocalDirectoryData> Content => SoundsLocalData;

    /// <summary>
    /// Puts recordings beside those of the list, which stay whole until the list is another one. What it does not name is
    /// left of an older list, and goes.
    /// </summary>
    /// <exception cref="IOException">The disk refuses.</exception>
    public Task WriteFiles(IReadOnlyList<(int Id, byte[] File)> sounds)
    {
        var listed = SoundsLocalData.Select(sound => sound.FilePath).ToHashSet();
        return Task.Run(() =>
        {
            Directory.CreateDirectory(DirectoryPath);
            foreach (var old in Directory.GetFiles(DirectoryPath).Where(file => !listed.Contains(file)))
                File.Delete(old);
            foreach (var (id, file) in sounds)
                WholeFile.Write(Path.Combine(DirectoryPath, id + SoundLocalData.Kind), file);
        });
    }

    public VoiceLocalData CreateVoiceLocalItemData(
        int id,
        NameVariants speechType,
        string nameToMatch,
        int samplesLength,
        int channels,
        int frequency
    ) =>
        Add(
            SoundsLocalData,
            new()
            {
                Id = id,
                SpeechType = speechType,
                NamesToMatch = nameToMatch,
                SamplesLength = samplesLength,
                Channels = channels,
                Frequency = frequency,
            }
        );

    public void Clear()
    {
        SoundsLocalData.Clear();
        DeleteFolder();
    }
}

public class SoundLocalData : LocalFileData
{
    public int SamplesLength { get; init; }
    public int Channels { get; init; }
    public int Frequency { get; init; }

    /// <summary>The name alone: what a file is like is told by its content.</summary>
    public const string Kind = ".ogg";

    protected override string Extension => Kind;
}

public sealed class VoiceLocalData : SoundLocalData
{
    public NameVariants SpeechType { get; init; }

    /// <summary>The variant of the name that is spoken.</summary>
    public string NamesToMatch { get; init; } = "";
}
