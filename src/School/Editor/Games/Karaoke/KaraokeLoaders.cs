using System.Text;
using System.Text.RegularExpressions;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>The names are the files' extensions.</summary>
public enum KaraokeTextFormat
{
    srt,
    ass,
    txt,
}

/// <summary>Reads a song's text with its times from a file.</summary>
public static partial class KaraokeLoaders
{
    /// <summary>A second of text, then a second of rest: for staff to set the true times.</summary>
    private const int SecondsPerPlainLine = 2;

    private static readonly UTF8Encoding s_strict = new(false, throwOnInvalidBytes: true);

    [GeneratedRegex(@"(?m)^(\d+)\W+^(\d+:\d+:\d+,\d+) --> (\d+:\d+:\d+,\d+)\W+^(.+)")]
    private static partial Regex SrtCue { get; }

    [GeneratedRegex(@"(?m)^Dialogue: 0,(\d:\d+:\d+.\d+),(\d:\d+:\d+.\d+),Default,,0,0,0,,(.+)")]
    private static partial Regex AssLine { get; }

    [GeneratedRegex(@"{\\k(\d+)}([^{}]+)")]
    private static partial Regex AssSyllable { get; }

    [GeneratedRegex("(?m)^(.+)")]
    private static partial Regex PlainLine { get; }

    [GeneratedRegex(@"(\d+):(\d+):(\d+).(\d+)")]
    private static partial Regex Time { get; }

    /// <summary>None where nothing in the file looks like this format.</summary>
    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">A line's number is too large.</exception>
    public static List<KarNode> Load(string fileName, KaraokeTextFormat format)
    {
        var text = Decode(File.ReadAllBytes(fileName)).ReplaceLineEndings("\n");
        List<KarNode> nodes = format switch
        {
            KaraokeTextFormat.srt => [.. SrtCue.Matches(text).Select(ReadCue)],
            KaraokeTextFormat.ass => [.. AssLine.Matches(text).SelectMany(ReadLine)],
            _ => [.. PlainLine.Matches(text).Select(ReadPlainLine)],
        };
        if (nodes.Count == 0)
            Logger.Log("Не найдено");
        return nodes;
    }

    private static KarNode ReadCue(Match cue) =>
        new()
        {
            index = int.TryParse(cue.Groups[1].ValueSpan, out var number)
                ? number
                : throw new InvalidDataException($"{cue.Groups[1]} is no number of a line."),
            startTime = ParseTime(cue.Groups[2].Value, fraction: 0.001f),
            endTime = ParseTime(cue.Groups[3].Value, fraction: 0.001f),
            text = cue.Groups[4].Value,
        };

    private static IEnumerable<KarNode> ReadLine(Match line, int i)
    {
        var start = ParseTime(line.Groups[1].Value, fraction: 0.01f);
        var text = line.Groups[3].Value;
        var syllables = AssSyllable.Matches(text);
        if (syllables.Count == 0)
        {
            yield return new()
            {
                index = i + 1,
                startTime = start,
                endTime = ParseTime(line.Groups[2].Value, fraction: 0.01f),
                text = text,
            };
        }
        var sung = 0f;
        foreach (Match syllable in syllables)
        {
            var length = int.TryParse(syllable.Groups[1].ValueSpan, out var hundredths) ? hundredths * 0.01f : 0;
            yield return new()
            {
                index = i + 1,
                startTime = start + sung,
                endTime = start + sung + length,
                text = syllable.Groups[2].Value,
            };
            sung += length;
        }
    }

    private static KarNode ReadPlainLine(Match line, int i) =>
        new()
        {
            index = i + 1,
            startTime = i * SecondsPerPlainLine + 1,
            endTime = (i + 1) * SecondsPerPlainLine,
            text = line.Value,
        };

    /// <param name="fraction">What the last number counts, whatever its length: "1,5" is a second and 5 thousandths.</param>
    private static float ParseTime(string text, float fraction)
    {
        var seconds = 0f;
        float[] units = [3600, 60, 1, fraction];
        foreach (var (number, unit) in Time.Match(text).Groups.Values.Skip(1).Zip(units))
        {
            if (!int.TryParse(number.ValueSpan, out var count))
            {
                Logger.LogError("Не удалось преобразовать время из строки " + text);
                return seconds;
            }
            seconds += count * unit;
        }
        return seconds;
    }

    /// <summary>Without a mark at its beginning a file is UTF-8, or else comes from an old Russian program.</summary>
    private static string Decode(byte[] file)
    {
        using var marked = new StreamReader(new MemoryStream(file), s_strict, detectEncodingFromByteOrderMarks: true);
        try
        {
            return marked.ReadToEnd();
        }
        catch (DecoderFallbackException)
        {
            return CodePagesEncodingProvider.Instance.GetEncoding(1251)!.GetString(file);
        }
    }
}
