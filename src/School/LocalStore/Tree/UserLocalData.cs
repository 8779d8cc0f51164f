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

    public VoiceLocalData CreateVoiceLocalItemData(
        int id,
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

    protected override string Extension => ".ogg";
}

public sealed class VoiceLocalData : SoundLocalData
{
    /// <summary>The variant of the name that is spoken.</summary>
    public string NamesToMatch { get; init; } = "";
}
