using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>One line of the text. Its letters light up in time with the voice.</summary>
public sealed class KaraokeLineView : TextNode
{
    private readonly List<KarNode> _nodes;
    private readonly string _unlit;
    private string[] _pieces = [];

    public KaraokeLineView(KarNode first, Karaoke game)
    {
        _nodes = [first];
        _unlit = $"<color={game.TextColor?.ColorHex ?? "#808080FF"}>";
        LetterSize = game.FontSize;
        Weight = game.Bold ? Engine.Forms.Weight.Black : Engine.Forms.Weight.Heavy;
        CatchesPointer = false;
        Light(null);
    }

    /// <summary>A long line stands in two, broken between the words nearest to its middle.</summary>
    public bool IsBroken
    {
        get;
        set
        {
            field = value;
            ShowPieces();
        }
    }

    /// <summary>It is read to its end.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Somebody sings it now, or is about to.</summary>
    /// <param name="time">Seconds since the song began.</param>
    /// <param name="ahead">How long before a word it begins.</param>
    public bool IsSung(double time, float ahead) =>
        _nodes.Exists(node => node.startTime - ahead <= time && time <= node.endTime);

    /// <summary>Only pieces of the same line join it.</summary>
    public bool AddNext(KarNode node)
    {
        if (_nodes[0].nodeType != NodeType.text || node.nodeType != NodeType.text || node.index != _nodes[0].index)
            return false;

        _nodes.Add(node);
        Light(null);
        return true;
    }

    /// <param name="time">Seconds since the song began; none shows the line unlit.</param>
    public void Light(double? time)
    {
        _pieces = [.. _nodes.Select(node => Lit(node, time is { } now ? node.GetState(now) : 0))];
        ShowPieces();
        // a blank line and the end of a page take no time, nor does a piece that was given none
        IsOver = time is { } at && _nodes.TrueForAll(node => node.nodeType != NodeType.text || node.IsOver(at));
    }

    private void ShowPieces()
    {
        var first = IsBroken ? Enumerable.Range(1, _nodes.Count).MinBy(LongerPart) : _nodes.Count;
        Text = string.Join(' ', _pieces[..first]);
        if (first < _nodes.Count)
            Text += '\n' + string.Join(' ', _pieces[first..]);

        int LongerPart(int count) => Math.Max(LettersOf(_nodes[..count]), LettersOf(_nodes[count..]));
        static int LettersOf(List<KarNode> nodes) => nodes.Sum(node => node.text.Length + 1);
    }

    private string Lit(KarNode node, int letters) =>
        node.nodeType != NodeType.text ? ""
        : letters > node.text.Length ? node.GetColoredText(node.text.Length)
        : $"{_unlit}{node.GetColoredText(Math.Max(0, letters))}</color>";
}
