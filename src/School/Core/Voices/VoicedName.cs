namespace Zorvishek.School.Core;

/// <summary>The recordings of one name. A tone that was never recorded has a blank one.</summary>
public sealed class VoicedName
{
    public string? mainName { get; set; }

    public Dictionary<NameVariants, VoiceItem> Sounds { get; } =
        Enum.GetValues<NameVariants>().ToDictionary(variant => variant, variant => new VoiceItem(variant));
}
