using System.Text.Json;
using System.Text.Json.Serialization;
using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>How music changes and phrases are spoken: <c>assets/settings/sounds.json</c>.</summary>
public sealed record SoundConfig
{
    /// <summary>Seconds from full volume to silence, and back.</summary>
    public float FadeOutDuration { get; init; } = 1;
    public float FadeInDuration { get; init; } = 1;

    /// <summary>Phrases that are not spoken as all others are.</summary>
    public IReadOnlyList<PhraseConfig> Phrases { get; init; } = [];

    public static SoundConfig Load() =>
        JsonSerializer.Deserialize<SoundConfig>(File.ReadAllText(Assets.At("settings", "sounds.json")), s_json)!;

    public PhraseConfig Of(AudioDictors phrase) =>
        Phrases.FirstOrDefault(p => p.Phrase == phrase) ?? new PhraseConfig { Phrase = phrase };

    private static readonly JsonSerializerOptions s_json = new(JsonSerializerDefaults.Web)
    {
        Converters = { new JsonStringEnumConverter() },
    };
}

public sealed record PhraseConfig
{
    public AudioDictors Phrase { get; init; }

    /// <summary>The tone of the child's name in it.</summary>
    public NameVariants SpeechType { get; init; }

    /// <summary>The child's name comes before the phrase.</summary>
    public bool NameFirst { get; init; }

    /// <summary>Seconds of silence before the first word.</summary>
    public float StartOffset { get; init; } = 0.5f;
}
