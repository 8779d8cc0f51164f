using System.Numerics;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>A song or a tale to read along, page by page. Nobody can lose.</summary>
[StoredAs("MiniGames.Karaoke.Karaoke")]
public sealed class Karaoke : MiniGame
{
    private const float LongestSong = 400;

    private int _curentString;

    public Karaoke()
        : this(-1) { }

    public Karaoke(int id)
        : base(id) { }

    public override bool showReady { get; set; }

    /// <summary>In the order of reading. A node of its own ends a page.</summary>
    public List<KarNode> KarNodes { get; set; } = [];

    /// <summary>Of letters that are not lit yet.</summary>
    public ColorData? TextColor { get; set; } = new(new Vector4(0.5f, 0.5f, 0.5f, 1));

    /// <summary>What the editor gives new text.</summary>
    public ColorData? PlayedTextColor { get; set; } = new(new Vector4(0, 0, 0, 1));

    /// <summary>One for each page.</summary>
    public List<TextureData?> Images { get; set; } = [];

    /// <summary>One for each page: its left and its right edge, as shares of the field's width.</summary>
    public List<Vector2store> TextAreas { get; set; } = [];
    public int FontSize { get; set; } = 50;
    public bool Bold { get; set; }

    public static Bounds FontBounds => new(20, 200);

    /// <summary>Seconds: nobody waits for words after the song.</summary>
    public Bounds TimeBounds => new(0, SongLength ?? LongestSong);

    /// <summary>In seconds. None before staff have chosen the song.</summary>
    public float? SongLength =>
        SoundHint is { Frequency: > 0, SamplesLength: > 0 } song ? song.SamplesLength / (float)song.Frequency : null;

    public override GameType GameType => GameType.Game11;

    public override bool IsRightUntouched => true;

    public override void FitNumbers()
    {
        base.FitNumbers();
        FontSize = (int)FontBounds.Fit(FontSize);
        var times = new Bounds(0, LongestSong); // another song may still be chosen
        foreach (var node in KarNodes)
            (node.startTime, node.endTime) = (times.Fit(node.startTime), times.Fit(node.endTime));
        foreach (var area in TextAreas.Where(area => !(area is { X: >= 0, Y: <= 1 } && area.X < area.Y)))
            (area.X, area.Y) = (0, 1);
    }

    public void SetCurrentStringToZero() => _curentString = 0;

    /// <summary>The next page, or less when the text ends; none when it is used up.</summary>
    public IReadOnlyList<KarNode> NextPage()
    {
        List<KarNode> page = [];
        while (_curentString < KarNodes.Count)
        {
            var node = KarNodes[_curentString++];
            page.Add(node);
            if (node.nodeType == NodeType.endPage)
                break;
        }
        return page;
    }

    public override void Reset()
    {
        Logger.Log($"<color=Blue>[{Title}]Override Reset() INVOKED</color>");
        SetCurrentStringToZero();
    }

    /// <summary>Who has read enough has won.</summary>
    public override void CheckGameOver() => GameOver(true);

    public override object Clone()
    {
        var copy = (Karaoke)base.Clone();
        copy.Images = [.. TextureUtils.CloneTextureDataList(Images)];
        copy.KarNodes = KarNodes.ConvertAll(node => node.CloneKarNode());
        copy.TextColor = TextColor?.CloneColorData();
        copy.PlayedTextColor = PlayedTextColor?.CloneColorData();
        copy.TextAreas = TextAreas.CloneVector2StoreList();
        return copy;
    }
}
