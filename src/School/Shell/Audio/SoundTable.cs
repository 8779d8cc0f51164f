using Zorvishek.Engine.Sound;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// The program's own sounds, as the <c>sounds.csv</c> in their folder lists them: a folder for each enumeration, a number
/// for each of its values. Several rows with one value are variants of one sound.
/// </summary>
public sealed class SoundTable
{
    private const string Buttons = "buttons";
    private const string Narrator = "narrator";
    private const string NamePrefix = nameof(NameVariants) + ".";

    private readonly Lazy<ILookup<(string Folder, int Value), Sound>> _sounds;

    public SoundTable(string folder)
    {
        _sounds = new(() => Read(folder));
        Task.Run(PrepareClicks);
    }

    public IReadOnlyList<SoundClip> Music(AudioBackground set) => Find("music", (int)set);

    public SoundClip? Click(AudioButtons click) => Find(Buttons, (int)click).FirstOrDefault();

    public SoundClip? Effect(UI_Effects effect) => Find("effects", (int)effect).FirstOrDefault();

    /// <summary>All ways to say a phrase.</summary>
    public IReadOnlyList<SoundClip> Phrase(AudioDictors phrase) => Find(Narrator, (int)phrase);

    /// <summary>What is said instead of a name that was never recorded.</summary>
    public SoundClip? DefaultName(NameVariants tone) => Find(NamePrefix, (int)tone).FirstOrDefault();

    /// <summary>What is heard of a kind of living things when something happens to it.</summary>
    /// <param name="kind">Its number in saved rooms.</param>
    public SoundClip? Living(int kind, string happening) =>
        _sounds.Value[("animals", kind)].FirstOrDefault(sound => sound.File.EndsWith($"_{happening}.ogg"))?.Clip.Value;

    private IReadOnlyList<SoundClip> Find(string folder, int value) =>
        [.. _sounds.Value[(folder, value)].Select(sound => sound.Clip.Value).OfType<SoundClip>()];

    /// <summary>The first click must not wait for its file.</summary>
    private void PrepareClicks()
    {
        foreach (var sound in _sounds.Value.Where(group => group.Key.Folder == Buttons).SelectMany(group => group))
            sound.Clip.Value?.Decode();
    }

    private static ILookup<(string Folder, int Value), Sound> Read(string folder) =>
        File.ReadLines(Path.Combine(folder, "sounds.csv"))
            .Skip(1)
            .Select(Row.Read)
            .ToLookup(
                row => (row.Folder, row.Value),
                row => new Sound(row.File, new(() => Open(Path.Combine(folder, row.File))))
            );

    private static SoundClip? Open(string file)
    {
        try
        {
            return SoundClip.Read(File.ReadAllBytes(file), file);
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            Logger.LogError($"A sound is missing: {e.Message}");
            return null;
        }
    }

    private sealed record Sound(string File, Lazy<SoundClip?> Clip);

    private readonly record struct Row(string File, string Folder, int Value)
    {
        /// <summary>Only the first three columns count here, and none of them holds a comma.</summary>
        public static Row Read(string line)
        {
            var cells = line.Split(',', 4);
            // names lie among the phrases, yet their numbers are those of another enumeration
            var folder = cells[1].StartsWith(NamePrefix) ? NamePrefix : cells[0].Split('/')[0];
            return new Row(cells[0], folder, int.Parse(cells[2]));
        }
    }
}
