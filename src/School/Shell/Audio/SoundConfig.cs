using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>How music changes and phrases are spoken.</summary>
public sealed record SoundConfig
{
    /// <summary>The program's own. In code, not in a file: reading it would hold up the first picture.</summary>
    public static SoundConfig School { get; } =
        new()
        {
            FadeOutDuration = 1,
            FadeInDuration = 1.5f,
            StartOffset = Pause,
            Phrases =
            [
                new PhraseConfig
                {
                    Phrase = AudioDictors.Congratulation,
                    SpeechType = NameVariants.Fun,
                    NameFirst = true,
                    StartOffset = Pause,
                },
                // praise and comfort answer what the child just did
                new PhraseConfig { Phrase = AudioDictors.RightReplicas, StartOffset = 0.1f },
                new PhraseConfig { Phrase = AudioDictors.WrongReplicas, StartOffset = 0.1f },
            ],
        };

    /// <summary>With the quiet at the end of each sound less than half a second between two phrases.</summary>
    private const float Pause = 0.3f;

    /// <summary>Of phrases that are spoken as most are.</summary>
    public float StartOffset { get; init; } = 0.5f;

    /// <summary>Seconds from full volume to silence, and back.</summary>
    public float FadeOutDuration { get; init; }
    public float FadeInDuration { get; init; }

    /// <summary>Phrases that are not spoken as all others are.</summary>
    public IReadOnlyList<PhraseConfig> Phrases { get; init; } = [];

    public PhraseConfig Of(AudioDictors phrase) =>
        Phrases.FirstOrDefault(p => p.Phrase == phrase)
        ?? new PhraseConfig { Phrase = phrase, StartOffset = StartOffset };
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
