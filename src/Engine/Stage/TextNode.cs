using FontStashSharp.Interfaces;
using FontStashSharp.RichText;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>
/// Letters on the stage, with <c>&lt;b&gt;</c> and <c>&lt;color=#RRGGBBAA&gt;</c> as in forms. Its size follows the text.
/// </summary>
public class TextNode : Node
{
    // as thick as on buttons, and lower below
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
        new(0, -4),
    ];

    private readonly TextBlock _block = new(Theme.Current.Letters);
    private readonly Letters _letters = new();
    private (int Fonts, float Fineness) _drawnFor;

    public TextNode(string text = "") => Text = text;

    public string Text
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>The height of the letters in units.</summary>
    public float LetterSize
    {
        get;
        set => Set(ref field, value);
    } = 40;

    /// <summary>One of <see cref="Forms.Weight"/>.</summary>
    public int Weight
    {
        get;
        set => Set(ref field, value);
    } = Forms.Weight.Heavy;

    public Color Colour
    {
        get;
        set => Set(ref field, value);
    } = Palette.Ink;

    /// <summary>The colour of a thick edge around the letters.</summary>
    public Color? Rim
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Breaks lines at this width.</summary>
    public float? WrapWidth
    {
        get;
        set => Set(ref field, value);
    }

    /// <summary>Units between the lines, beside the font's own.</summary>
    public int LineGap
    {
        get => _block.LineGap;
        set
        {
            _block.LineGap = value;
            _drawnFor = default;
            LayoutChanged();
        }
    }

    /// <summary>How lines of different length stand to one another.</summary>
    public TextHorizontalAlignment Align
    {
        get;
        set => Set(ref field, value);
    } = TextHorizontalAlignment.Center;

    /// <summary>Takes smaller letters for a long text; what is still too long ends in "…".</summary>
    /// <param name="height">Of the room: for one line, or for more with small letters.</param>
    /// <param name="sizes">The largest first.</param>
    public void Fit(float height, params ReadOnlySpan<float> sizes)
    {
        foreach (var size in sizes)
        {
            LetterSize = size;
            if (Fits(Text))
                return;
        }
        Text = LongText.Cut(Text, Fits);

        bool Fits(string text) =>
            _block.Arrange(text, Theme.Current.Letters.Get(Weight, LetterSize), (int?)WrapWidth).Y <= height;
    }

    protected override void SizeChildren() => Measure();

    protected override void Draw(StagePainter painter)
    {
        var fonts = Theme.Current.Letters;
        var fineness = Stage!.Resolution / fonts.Resolution; // a small stage, as in a preview, needs small letters
        if (_drawnFor != (fonts.Version, fineness))
        {
            Measure();
            _letters.Take(painter.Device, Arranged(fineness), Size.X, fineness, Colour, Align);
            _drawnFor = (fonts.Version, fineness);
        }

        var corner = painter.OnPixel(new Vector2(Area.Left, Area.Top));
        if (Rim is { } rim)
        {
            foreach (var offset in s_rim)
                _letters.Draw(painter, corner + offset, rim);
        }
        _letters.Draw(painter, corner, null);
    }

    protected override bool IsHit(Vector2 point) => Area.Contains(point);

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _drawnFor = default;
        LayoutChanged();
    }

    private void Measure()
    {
        var font = Theme.Current.Letters.Get(Weight, LetterSize);
        Size = _block.Arrange(Text, font, (int?)WrapWidth);
    }

    private TextBlock Arranged(float fineness)
    {
        if (MathF.Abs(fineness - 1) < 0.01f)
            return _block;

        var fonts = Theme.Current.Letters;
        var block = new TextBlock(fonts) { LineGap = (int)MathF.Round(LineGap * fineness) };
        var size = MathF.Round(LetterSize * fineness);
        do
        {
            block.Arrange(Text, fonts.Get(Weight, size--), (int?)(WrapWidth * fineness));
        } while (block.LineCount > _block.LineCount && size > 0); // rounded up, a word may find no room in its line
        return block;
    }

    /// <summary>Keeps where each letter goes, so that a text which stays costs nothing but its drawing.</summary>
    private sealed class Letters : IFontStashRenderer2
    {
        private readonly List<Letter> _letters = [];
        private GraphicsDevice? _device;
        private float _scale;

        private readonly record struct Letter(Texture2D Texture, Area Place, Vector4 Part, Color Colour);

        public GraphicsDevice GraphicsDevice => _device!;

        public void Take(
            GraphicsDevice device,
            TextBlock text,
            float width,
            float fineness,
            Color colour,
            TextHorizontalAlignment align
        )
        {
            _device = device;
            _letters.Clear();
            _scale = 1 / fineness;
            text.Draw(this, width * fineness, colour, align);
        }

        public void Draw(StagePainter painter, Vector2 corner, Color? oneColour)
        {
            foreach (var letter in _letters)
            {
                var place = letter.Place with
                {
                    Left = corner.X + letter.Place.Left,
                    Bottom = corner.Y + letter.Place.Bottom,
                };
                painter.Draw(letter.Texture, place, oneColour ?? letter.Colour, letter.Part);
            }
        }

        void IFontStashRenderer2.DrawQuad(
            Texture2D texture,
            ref VertexPositionColorTexture topLeft,
            ref VertexPositionColorTexture topRight,
            ref VertexPositionColorTexture bottomLeft,
            ref VertexPositionColorTexture bottomRight
        )
        {
            // the font library counts downwards
            var (from, to) = (topLeft.Position * _scale, bottomRight.Position * _scale);
            var place = new Area(from.X, -to.Y, to.X - from.X, to.Y - from.Y);
            var part = new Vector4(
                topLeft.TextureCoordinate.X,
                topLeft.TextureCoordinate.Y,
                bottomRight.TextureCoordinate.X,
                bottomRight.TextureCoordinate.Y
            );
            _letters.Add(new Letter(texture, place, part, topLeft.Color));
        }
    }
}
