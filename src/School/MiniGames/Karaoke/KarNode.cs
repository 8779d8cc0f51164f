using System.Numerics;
using System.Text;
using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

[StoredAs("MiniGames.Karaoke.NodeType")]
public enum NodeType
{
    text,

    /// <summary>A blank line.</summary>
    empty,
    endPage,
}

/// <summary>A piece of text that lights up letter by letter while it is sung. It stands in its game whole.</summary>
[StoredAs("MiniGames.Karaoke.KarNode")]
public sealed class KarNode
{
    /// <summary>Pieces of one line carry the same number.</summary>
    public int index;

    /// <summary>Seconds from the beginning of the song.</summary>
    public float startTime;

    /// <inheritdoc cref="startTime"/>
    public float endTime;
    public string text = "";
    public NodeType nodeType;

    /// <summary>What colour the letters take when they are lit. In order, and none over another.</summary>
    public List<TextColor> textColors = [];

    /// <summary>The new colour wins wherever there was another.</summary>
    /// <param name="from">The first letter.</param>
    /// <param name="to">The letter after the last.</param>
    public void SetColor(int from, int to, Vector4 color)
    {
        var colored = new TextColor(from, to, new ColorData(color).ColorHex!);
        if (textColors.Find(range => range.start == from && range.end == to) is { } same)
        {
            same.colorHex = colored.colorHex;
            return;
        }

        textColors =
        [
            .. textColors
                .SelectMany(range =>
                    (TextColor[])
                        [
                            new(range.start, Math.Min(range.end, from), range.colorHex),
                            new(Math.Max(range.start, to), range.end, range.colorHex),
                        ]
                )
                .Where(range => range.Length > 0)
                .Append(colored)
                .OrderBy(range => range.start),
        ];
    }

    /// <summary>The letters before a place in their colours, the others plain.</summary>
    public string GetColoredText(int pos)
    {
        if (textColors.Count == 0 || text.Length == 0)
            return text;

        pos = Math.Min(pos, text.Length);
        var colored = new StringBuilder(text[..Math.Min(textColors[0].start, text.Length)]);
        var last = textColors[0];
        var done = last.start;
        foreach (var range in textColors.TakeWhile(range => range.start < pos))
        {
            if (range.start > done)
                Append(last, done, range.start);
            done = Math.Min(pos, range.end);
            Append(range, range.start, done);
            last = range;
        }
        if (done < pos)
        {
            Append(last, done, pos);
            done = pos;
        }
        return colored.Append(text.AsSpan(Math.Min(done, text.Length))).ToString();

        void Append(TextColor range, int from, int to) =>
            colored.Append($"<color={range.colorHex}>").Append(text.AsSpan(from, to - from)).Append("</color>");
    }

    /// <summary>The colour to offer for selected letters.</summary>
    public ColorData GetColorData(int from, int to)
    {
        var range = textColors.FindLast(range => range.start < from);
        if (range is null or { start: 0 })
            range = textColors.FindLast(range => range.start < to) ?? textColors.FirstOrDefault();
        return new() { ColorHex = range?.colorHex };
    }

    /// <summary>How many letters are lit; more than there are when the piece is over, -1 before it begins.</summary>
    /// <param name="time">Seconds since the song began.</param>
    public int GetState(double time)
    {
        var length = endTime - startTime;
        var played = (float)(time - startTime);
        return length == 0 || played <= 0 ? -1
            : played > length ? text.Length + 1
            : (int)(played / length * text.Length);
    }

    /// <summary>A piece without a length never lights up, but it must not hold up the song.</summary>
    public bool IsOver(double time) => endTime == startTime ? time >= endTime : GetState(time) > text.Length;

    public KarNode CloneKarNode()
    {
        var copy = (KarNode)MemberwiseClone();
        copy.textColors = textColors.ConvertAll(range => range.CloneTextColor());
        return copy;
    }

    [StoredAs("MiniGames.Karaoke.KarNode+TextColor")]
    public sealed class TextColor
    {
        public int start;

        /// <summary>The letter after the last.</summary>
        public int end;
        public string colorHex = "";

        public TextColor() { }

        public TextColor(int start, int end, string colorHex) =>
            (this.start, this.end, this.colorHex) = (start, end, colorHex);

        public int Length => end - start;

        public TextColor CloneTextColor() => (TextColor)MemberwiseClone();
    }
}
