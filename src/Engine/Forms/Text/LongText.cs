using System.Globalization;

namespace Zorvishek.Engine.Forms;

public static class LongText
{
    /// <summary>As much of the text as fits, with "…" behind it.</summary>
    public static string Cut(string text, Func<string, bool> fits)
    {
        if (text.Length == 0 || fits(text))
            return text;

        var letters = StringInfo.ParseCombiningCharacters(text); // where each begins: half an emoji can't be drawn
        var (known, tooMany) = (0, letters.Length);
        while (tooMany - known > 1)
        {
            var count = (known + tooMany) / 2;
            if (fits(Beginning(count)))
                known = count;
            else
                tooMany = count;
        }
        return Beginning(known);

        string Beginning(int count) => text[..letters[count]].TrimEnd() + "…";
    }
}
