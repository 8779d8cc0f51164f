using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>The colours in two lines, the first on the left, the second on the right and so on.</summary>
public sealed class PaletteNode : Node
{
    public const float Width = 276;
    private const float Cell = 116;
    private const float Padding = 22;
    private const float Lip = 18;

    private readonly ColumnNode _lines = new();
    private readonly ScrollNode _scroll;
    private readonly Node _arrow;

    public PaletteNode()
    {
        Add(new PlateNode("tile") { Anchors = Anchors.Fill });
        _scroll = Add(
            new ScrollNode(_lines)
            {
                Anchors = Anchors.FillWithMargin(Padding) with { LowerLeft = new(Padding, Padding + Lip) },
            }
        );
        _arrow = Add(
            new IconNode("icon-down")
            {
                Tint = Engine.Forms.Palette.Second,
                Anchors = Anchors.At(new(0.5f, 0), new(0, Lip + 40)),
                Active = false,
                CatchesPointer = false,
            }
        );
    }

    public void Show(IReadOnlyList<ColorSelectView> colors)
    {
        _lines.DestroyChildren();
        foreach (var pair in colors.Chunk(2))
        {
            var line = _lines.Add(new RowNode { Size = new(Width - 2 * Padding, Cell) });
            foreach (var color in pair)
                line.Add(new Node { Size = new(Cell), Children = [color] });
        }
        _scroll.Position = 0;
    }

    /// <summary>As high as its colours need, if there is room for all.</summary>
    public void Fit(float room) => Size = new(Width, Math.Min(room, _lines.Children.Count * Cell + 2 * Padding + Lip));

    /// <summary>An arrow tells that there is more below.</summary>
    protected override void OnFrame(float seconds)
    {
        var hasMore = _scroll.Hidden - _scroll.Position > 1;
        if (hasMore == _arrow.Active)
            return;

        _arrow.Active = hasMore;
        if (hasMore)
            _arrow.Bob();
    }
}
