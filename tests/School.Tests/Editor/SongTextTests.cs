using System.Numerics;
using Xunit;
using Zorvishek.School.Editor;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Tests.Editor;

public sealed class SongTextTests
{
    private static readonly Vector4 s_red = new(1, 0, 0, 1);
    private static readonly Vector4 s_blue = new(0, 0, 1, 1);

    private readonly Karaoke _song = new() { PlayedTextColor = new(s_blue) };
    private readonly SongText _text;

    public SongTextTests() => _text = new(_song);

    [Fact]
    public void PiecesFollowTheSongsColourUnlessTheyHaveTheirOwn()
    {
        var (plain, own, mixed) = (Node(1, "ёлка"), Node(1, "ёлка", s_red), Node(2, "ёлка", s_red));
        mixed.SetColor(2, 4, s_blue);
        _text.PaintPlain();
        _text.SetText(plain, "ёлочка");
        _text.SetText(own, "ёлочка");
        _text.SetPlayedColor(new(new Vector4(0, 1, 0, 1)));

        Assert.Equal("<color=#00FF00FF>ёлочка</color>", plain.GetColoredText(6));
        Assert.Equal("<color=#FF0000FF>ёлочка</color>", own.GetColoredText(6));
        Assert.Equal("<color=#FF0000FF>ёл</color><color=#0000FFFF>ка</color>", mixed.GetColoredText(4));
    }

    [Fact]
    public void ANewPieceStandsAtTheEndOfItsLine()
    {
        int[] lines = [1, 2, 3, 3, 4];
        var nodes = lines.Select(line => Node(line, "a")).ToList();
        (nodes[2].startTime, nodes[2].endTime) = (5, 6);

        var added = _text.Add(nodes[2]);

        Assert.Equal(4, _song.KarNodes.IndexOf(added));
        Assert.Equal((3, 5f, 6f, ""), (added.index, added.startTime, added.endTime, added.text));
    }

    private KarNode Node(int line, string text, Vector4? color = null)
    {
        var node = new KarNode { index = line, text = text };
        if (color is { } own)
            node.SetColor(0, text.Length, own);
        _song.KarNodes.Add(node);
        return node;
    }
}
