using Zorvishek.Engine;
using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

/// <summary>Pictures and speech of the program's own, for games that are tried without a lesson.</summary>
public static class SampleContent
{
    private static readonly Lazy<Dictionary<string, string>> s_pictures = new(() =>
        File.ReadLines(At("pictures.csv"))
            .Skip(1)
            .Select(line => line.Split(','))
            .DistinctBy(cells => cells[1])
            .ToDictionary(cells => cells[1], cells => cells[0])
    );

    /// <summary>Picture records by the Russian words for what they show, numbered from 1.</summary>
    public static IEnumerable<TextureData> Pictures(params IEnumerable<string> words) =>
        words.Select(
            (word, index) =>
                new TextureData
                {
                    ID = index + 1,
                    Name = word,
                    data = File.ReadAllBytes(At("pictures", s_pictures.Value[word] + ".png")),
                }
        );

    /// <summary>A picture of the program's own, such as a box to sort into.</summary>
    public static TextureData Asset(string name, int id) =>
        new()
        {
            ID = id,
            Name = name,
            data = File.ReadAllBytes(Assets.At("pictures", name + ".png")),
        };

    /// <summary>A finished one of the drawings that the school else draws for its lessons.</summary>
    public static TextureData Drawing(string name) =>
        new() { Name = name, data = File.ReadAllBytes(At("drawings", "finished", name)) };

    /// <summary>A task as it is spoken. Its file is named by its words, without marks.</summary>
    public static SoundData Speech(string task)
    {
        var words = string.Concat(task.Where(letter => char.IsLetterOrDigit(letter) || letter == ' '));
        var speech = new SoundData { Name = words, Extension = ".ogg" };
        speech.SetPath(At("speech", words + ".ogg"));
        return speech;
    }

    private static string At(params ReadOnlySpan<string> parts) =>
        Path.Combine([Path.GetDirectoryName(Assets.Folder)!, "sample", .. parts]);
}
