using FontStashSharp.RichText;
using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Myra.Graphics2D.UI.Styles;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// The <c>Label</c> of our layouts. Understands <c>&lt;b&gt;</c> and <c>&lt;color=#RRGGBBAA&gt;</c> and can wear a
/// thick rim. Without a style of its own it takes the letters of the button that it stands in.
/// </summary>
public class TextLabel(string styleName = Stylesheet.DefaultStyleName) : Label(styleName)
{
    private static readonly Vector2[] s_rim =
    [
        new(-2, -2),
        new(0, -2),
        new(2, -2),
        new(-2, 0),
        new(2, 0),
        new(-2, 2),
        new(0, 2),
        new(2, 2),
        new(0, 4),
    ];

    /// <summary>Letters up to this height have the usual rim.</summary>
    private const float UsualSize = 64;

    private readonly TextBlock _block = new(Theme.Current.Letters);
    private (string? Text, int Room, string Seen) _shortened = (null, 0, "");

    /// <summary>The colour of a thick edge around the letters.</summary>
    public Color? Rim { get; set; }

    public bool Underlined
    {
        get => _block.Underlined;
        set => _block.Underlined = value;
    }

    /// <summary>A text that is longer than its room ends in "…".</summary>
    public bool Shortens { get; set; }

    /// <summary>The height of the letters in units, where it differs from the style's.</summary>
    public int Size
    {
        get => (int)Theme.Current.Letters.SizeOf(Font);
        set => Font = Theme.Current.Letters.Resized(Font, value);
    }

    /// <summary>Long texts take smaller letters.</summary>
    /// <param name="sizes">The largest first.</param>
    /// <returns>False when the smallest are still too large.</returns>
    public bool Fit(Point room, params ReadOnlySpan<int> sizes)
    {
        foreach (var size in sizes)
        {
            Size = size;
            var needed = Measure(new Point(Wrap ? room.X : 10_000, 10_000));
            if (needed.X <= room.X && needed.Y <= room.Y)
                return true;
        }
        return false;
    }

    /// <summary>As <see cref="Fit"/>, and what is still too long ends in "…".</summary>
    public void FitOrCut(Point room, params ReadOnlySpan<int> sizes)
    {
        if (Fit(room, sizes))
            return;
        var smallest = sizes[^1];
        Text = LongText.Cut(
            Text,
            seen =>
            {
                Text = seen;
                return Fit(room, smallest);
            }
        );
    }

    public override void InternalRender(RenderContext context)
    {
        if (string.IsNullOrEmpty(Text))
            return;

        var bounds = ActualBounds;
        _block.Arrange(Shortens ? Shortened(bounds.Width) : Text, Font, Wrap ? bounds.Width : null);
        var left = TextAlign switch
        {
            TextHorizontalAlignment.Center => bounds.X + bounds.Width / 2f,
            TextHorizontalAlignment.Right => bounds.Right,
            _ => bounds.X,
        };

        var batch = context.SmoothBatch();
        var scale = context.Transform.Scale;
        var disabled = !Enabled && DisabledTextColor is not null;
        if (Rim is { } rim && !disabled)
        {
            var thickness = Math.Max(1, Size / UsualSize); // the largest texts would look thin
            foreach (var offset in s_rim)
            {
                var place = context.Transform.Apply(new Vector2(left, bounds.Y) + offset * thickness);
                _block.Draw(batch, place, scale, rim, TextAlign, oneColor: true, context.Opacity);
            }
        }
        _block.Draw(
            batch,
            context.Transform.Apply(new Vector2(left, bounds.Y)),
            scale,
            disabled ? DisabledTextColor!.Value : TextColor,
            TextAlign,
            oneColor: disabled,
            context.Opacity
        );
    }

    internal void Wear(LetterStyle letters)
    {
        Font = letters.Font;
        TextColor = letters.TextColor;
        DisabledTextColor = letters.DisabledTextColor;
        Rim = letters.Rim;
    }

    private string Shortened(int room)
    {
        if (_shortened.Text == Text && _shortened.Room == room)
            return _shortened.Seen;

        var seen = LongText.Cut(Text, seen => Font.MeasureString(seen).X <= room);
        _shortened = (Text, room, seen);
        return seen;
    }

    protected override Point InternalMeasure(Point availableSize)
    {
        if (string.IsNullOrEmpty(Text))
            return new Point(0, Font.LineHeight);

        var size = _block.Arrange(Text, Font, Wrap ? availableSize.X : null);
        return new Point((int)MathF.Ceiling(size.X), (int)MathF.Ceiling(size.Y));
    }

    protected override void InternalSetStyle(Stylesheet stylesheet, string name)
    {
        base.InternalSetStyle(stylesheet, name);
        Rim = (stylesheet.LabelStyles[name] as LetterStyle)?.Rim;
    }
}
