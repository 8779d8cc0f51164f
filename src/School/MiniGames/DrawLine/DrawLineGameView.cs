using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>Two rows of pictures, and the lines that the child draws between them.</summary>
public sealed class DrawLineGameView : MiniGameView
{
    private const float Spacing = 48;
    private const float Margin = 80;
    private const float RowHeight = 300;
    private const float LineWidth = 18;

    private static readonly Color[] s_lineColours =
    [
        Palette.Rgb(0x2393ED),
        Palette.Rgb(0xF25C69),
        Palette.Rgb(0x2EA448),
        Palette.Rgb(0xF4762A),
        Palette.Rgb(0x7A56E5),
        Palette.Rgb(0xDB9010),
        Palette.Rgb(0x12A5A0),
        Palette.Rgb(0xD44FB0),
    ];

    private readonly DrawLine _drawLine;
    private readonly Random _random;
    private readonly RowNode _top;
    private readonly RowNode _bottom;
    private readonly Node _lines;
    private readonly List<Color> _free = [];

    /// <summary>The line being drawn, the picture it comes from and the last one that it passed.</summary>
    private LineNode? _line;
    private DrawLineItem? _from;
    private DrawLineItem? _passed;

    public DrawLineGameView(DrawLine game, GameScreen screen, Random random)
        : base(game, screen)
    {
        _drawLine = game;
        _random = random;
        _top = AddRow(0.76f);
        _bottom = AddRow(0.24f);
        _lines = Frame.Field.Add(new Node { Name = "Lines", CatchesPointer = false });
    }

    protected override void StartGame()
    {
        RefreshUI();
        DropLine();
        _lines.DestroyChildren();
        _free.Clear();
        _free.AddRange(s_lineColours);
        Fill(_top, _drawLine.Shown(_drawLine.TopItemsData), isTop: true);
        Fill(_bottom, _drawLine.Shown(_drawLine.BottomItemsData), isTop: false);
        Arrange();
        Appear([.. _top.Children, .. _bottom.Children]);
    }

    protected override void Arrange()
    {
        Fit(_top);
        Fit(_bottom);
        foreach (var line in _lines.Children.OfType<Connection>())
            line.Follow();
    }

    /// <summary>Pictures keep their shape, so a row that is too long becomes lower.</summary>
    private static void Fit(RowNode row)
    {
        row.Size = new(row.Size.X, RowHeight);
        row.Stage!.LayOut();
        var needed = Spacing + row.Children.Sum(item => item.Size.X + Spacing);
        if (needed > row.Size.X)
            row.Size = new(row.Size.X, row.Size.X / (needed / RowHeight));
        row.Stage.LayOut();
    }

    private void Fill(RowNode row, IEnumerable<ItemData> items, bool isTop)
    {
        row.DestroyChildren();
        DrawLineItem[] mixed = [.. items.Select(data => new DrawLineItem(data, isTop))];
        _random.Shuffle(mixed);
        foreach (var item in mixed)
        {
            item.DragBegan += e => BeginLine(item, e);
            item.Dragged += Follow;
            item.DragEnded += EndLine;
            row.Add(item);
        }
    }

    private void BeginLine(DrawLineItem item, PointerEvent e)
    {
        if (item.IsConnected || !_drawLine.CanDraw)
            return;

        DropLine();
        var colour = _free[_random.Next(Math.Max(1, _free.Count - 1))];
        (_from, _passed) = (item, item);
        item.Show(colour);
        var start = _lines.ToLocal(e.Place);
        _line = _lines.Add(
            new LineNode
            {
                Colour = colour,
                Width = LineWidth,
                Points = [start, start],
            }
        );
    }

    private void Follow(PointerEvent e)
    {
        _passed = ItemAt(e.Place) ?? _passed;
        if (_line is { } line)
            line.Points = [line.Points[0], _lines.ToLocal(e.Place)];
    }

    /// <summary>A line that ends in empty space is no answer. Yet small hands often stop a little behind the right picture.</summary>
    private void EndLine(PointerEvent e)
    {
        if (_line is not { } line || _from is not { } from || EndOf(from, e) is not { } to)
        {
            DropLine();
            return;
        }

        var colour = line.Colour;
        if (_drawLine.Connect(from.Data, to.Data) || _drawLine.showReady)
        {
            from.Connect(colour);
            to.Connect(colour);
            if (_free.Count > 1)
                _free.Remove(colour);
            _lines.Add(new Connection(from, to, colour, LineWidth)).Follow();
        }
        else
        {
            from.Sway();
            to.Sway();
        }
        DropLine();
    }

    private DrawLineItem? EndOf(DrawLineItem from, PointerEvent e)
    {
        if (e.IsBrokenOff)
            return null;
        if (ItemAt(e.Place) is { } item)
            return item == from ? null : item;
        return _passed is { } passed && _drawLine.IsPair(from.Data, passed.Data) ? passed : null;
    }

    private DrawLineItem? ItemAt(Vector2 place) =>
        _top
            .Children.Concat(_bottom.Children)
            .OfType<DrawLineItem>()
            .FirstOrDefault(item => item.Area.Contains(item.ToLocal(place)));

    private void DropLine()
    {
        _line?.Destroy();
        if (_from is { IsConnected: false, IsDestroyed: false } from)
            from.Show(null);
        (_line, _from, _passed) = (null, null, null);
    }

    private RowNode AddRow(float height) =>
        Frame.Field.Add(
            new RowNode
            {
                Anchors = new(new(0, height), new(1, height), new(Margin, 0), new(Margin, 0)),
                Spacing = Spacing,
                Stretches = true,
            }
        );

    private sealed class Connection : LineNode
    {
        private readonly DrawLineItem _from;
        private readonly DrawLineItem _to;

        public Connection(DrawLineItem from, DrawLineItem to, Color colour, float width)
        {
            (_from, _to) = (from, to);
            (Colour, Width) = (colour, width);
        }

        public void Follow() => Points = [ToLocal(_from.LineEnd), ToLocal(_to.LineEnd)];
    }
}
