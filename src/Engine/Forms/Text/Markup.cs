using System.Globalization;
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Forms;

/// <summary>A stretch of text in one look. Without a colour it takes that of its surroundings.</summary>
public readonly record struct TextRun(string Text, Color? Color = null, bool Bold = false);

/// <summary>
/// Reads <c>&lt;b&gt;</c> and <c>&lt;color=#RRGGBB[AA]&gt;</c>, also within one another. Anything else in angle
/// brackets is text.
/// </summary>
public static class Markup
{
    public static List<TextRun> Read(string text)
    {
        List<TextRun> runs = [];
        Stack<Color> colors = [];
        var bold = 0;
        var start = 0;
        for (var i = text.IndexOf('<'); i >= 0 && i < text.Length; i = text.IndexOf('<', i))
        {
            var end = text.IndexOf('>', i);
            if (end < 0)
                break;

            var tag = text.AsSpan(i + 1, end - i - 1);
            Color color = default;
            if (tag is not ("b" or "/b" or "/color") && !TryReadColor(tag, out color))
            {
                i++;
                continue;
            }

            Add(i);
            if (tag is "b")
                bold++;
            else if (tag is "/b")
                bold = Math.Max(0, bold - 1);
            else if (tag is "/color")
                colors.TryPop(out _);
            else
                colors.Push(color);
            i = start = end + 1;
        }
        Add(text.Length);
        return runs;

        void Add(int end)
        {
            if (end > start)
                runs.Add(new TextRun(text[start..end], colors.TryPeek(out var color) ? color : null, bold > 0));
        }
    }

    private static bool TryReadColor(ReadOnlySpan<char> tag, out Color color)
    {
        color = default;
        const string name = "color=#";
        if (!tag.StartsWith(name) || tag.Length - name.Length is not (6 or 8))
            return false;
        if (
            !uint.TryParse(
                tag[name.Length..],
                NumberStyles.AllowHexSpecifier,
                CultureInfo.InvariantCulture,
                out var value
            )
        )
            return false;

        if (tag.Length - name.Length == 6)
            value = value << 8 | 0xFF;
        color = new Color((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }
}
