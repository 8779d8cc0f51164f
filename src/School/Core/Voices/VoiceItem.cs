/*
 * Adds to a sound the tone in which a name is spoken.
 */
using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>A child's name, spoken in one tone.</summary>
[StoredAs("Assets.Scripts.VoicedNames.VoiceItem")]
public sealed class VoiceItem : SoundData, IRecordKind
{
    public VoiceItem() { }

    public VoiceItem(NameVariants type) => SpeechType = type;

    /// <summary>
    /// Built anew at each read, with the tags of ContentData first.
    /// </summary>
    public static new IReadOnlyList<string> MetaTags => [.. ContentData.MetaTags, nameof(VoiceItem)];

    public NameVariants SpeechType;
}
