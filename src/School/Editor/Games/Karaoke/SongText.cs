using System.Numerics;
using Zorvishek.Records;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>What staff do to a song's text. Pieces follow the colours of the song unless they have their own.</summary>
public sealed class SongText(Karaoke song)
{
    private const string PageBreakText = "-------------";

    private Vector4 Played => (song.PlayedTextColor ??= new()).Color;

    /// <summary>A new piece of the same line, behind all that belong to it.</summary>
    public KarNode Add(KarNode beside)
    {
        var next = song.KarNodes.FindIndex(node => node.index > beside.index);
        var added = new KarNode
        {
            index = beside.index,
            startTime = beside.startTime,
            endTime = beside.endTime,
        };
        added.SetColor(0, 0, Played);
        song.KarNodes.Insert(next < 0 ? song.KarNodes.Count : next, added);
        return added;
    }

    public static void SetType(KarNode node, NodeType type)
    {
        node.nodeType = type;
        if (type != NodeType.text)
            node.text = type == NodeType.endPage ? PageBreakText : "";
    }

    /// <summary>A piece of one colour keeps it, however long it becomes.</summary>
    public void SetText(KarNode node, string text)
    {
        var isWhole =
            node.textColors is [] or [{ start: 0 }]
            && (node.textColors is [] || node.textColors[0].end >= node.text.Length);
        var color = node.textColors is [var only] ? new ColorData { ColorHex = only.colorHex }.Color : Played;
        node.text = text;
        if (!isWhole)
            return;
        node.textColors = [];
        node.SetColor(0, text.Length, color);
    }

    /// <summary>Another colour for what is sung, in the pieces that had the one before.</summary>
    public void SetPlayedColor(ColorData color)
    {
        var before = Played;
        song.PlayedTextColor = color;
        foreach (var node in song.KarNodes)
        {
            if (
                node.textColors is [var only]
                && TextureUtils.Like(new ColorData { ColorHex = only.colorHex }.Color, before)
            )
                Paint(node);
        }
        PaintPlain();
    }

    /// <summary>Pieces that have no colour yet get the song's.</summary>
    public void PaintPlain()
    {
        foreach (var node in song.KarNodes)
        {
            if (node.textColors is [] or [{ Length: 0 }])
                Paint(node);
        }
    }

    private void Paint(KarNode node)
    {
        node.textColors = [];
        node.SetColor(0, node.text.Length, Played);
    }
}
