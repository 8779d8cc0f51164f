namespace Zorvishek.Engine.Forms;

public static class LongText
{
    /// <summary>As much of the text as fits, with "…" behind it.</summary>
    public static string Cut(string text, Func<string, bool> fits)
    {
        var seen = text;
        for (var length = text.Length; length > 0 && !fits(seen); )
            seen = text[..--length].TrimEnd() + "…";
        return seen;
    }
}
