using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.Stage;

/// <summary>Coloured paper that sails down over the node's area, from <see cref="Start"/> until <see cref="Stop"/>.</summary>
public sealed class ConfettiNode : Node
{
    private const int Cut = 64;

    private static readonly Picture s_paper = new(Paper());
    private static readonly Color[] s_colours =
    [
        Palette.Rgb(0xFFCB45),
        Palette.Rgb(0xFF8095),
        Palette.Rgb(0x7DDF66),
        Palette.Rgb(0x6FCDFF),
        Palette.Rgb(0xFFB45A),
        Color.White,
    ];

    private readonly Random _random;
    private readonly Piece[] _pieces = new Piece[40];
    private bool _goesOn;

    public ConfettiNode(Random random)
    {
        _random = random;
        CatchesPointer = false;
    }

    private struct Piece
    {
        public bool Falls;
        public bool IsRound;
        public Color Colour;
        public float Size;
        public float Speed;
        public Vector2 Place;
        public float Turn; // grows as it falls; swaying and tumbling follow it
    }

    public void Start()
    {
        _goesOn = true;
        for (var i = 0; i < _pieces.Length; i++)
            _pieces[i] = Drop(above: _random.NextSingle() * Size.Y);
        Changed();
    }

    /// <summary>Nothing new falls; what is in the air comes down.</summary>
    public void Stop() => _goesOn = false;

    protected override void OnFrame(float seconds)
    {
        var fell = false;
        foreach (ref var piece in _pieces.AsSpan())
        {
            if (!piece.Falls)
                continue;

            fell = true;
            piece.Turn += seconds;
            piece.Place.Y -= piece.Speed * seconds;
            if (piece.Place.Y < Area.Bottom - piece.Size)
                piece = _goesOn ? Drop(above: 0) : default;
        }
        if (fell)
            Changed();
    }

    protected override void Draw(StagePainter painter)
    {
        var paper = s_paper.Texture(painter.Device);
        foreach (ref readonly var piece in _pieces.AsSpan())
        {
            if (!piece.Falls || piece.Place.Y > Area.Top + piece.Size)
                continue;

            var centre = piece.Place + new Vector2(24 * MathF.Sin(piece.Turn * 2), 0);
            var (sin, cos) = MathF.SinCos(piece.Turn * 1.5f);
            var along = new Vector2(cos, sin) * piece.Size / 2;
            var tumble = 0.5f + 0.5f * MathF.Abs(MathF.Cos(piece.Turn * 3)); // never a thin line
            var across = new Vector2(-sin, cos) * piece.Size / 2 * tumble;
            var part = piece.IsRound ? (0.5f, 0f, 1f, 1f) : (0f, 0f, 0.5f, 1f);
            painter.Quad(
                paper,
                centre - along + across,
                centre + along + across,
                centre - along - across,
                centre + along - across,
                piece.Colour,
                part
            );
        }
    }

    private Piece Drop(float above) =>
        new()
        {
            Falls = true,
            IsRound = _random.Next(4) == 0,
            Colour = s_colours[_random.Next(s_colours.Length)],
            Size = _random.Next(22, 42),
            Speed = _random.Next(140, 260),
            Place = new Vector2(Area.Left + _random.NextSingle() * Size.X, Area.Top + 40 + above),
            Turn = _random.NextSingle() * 10,
        };

    /// <summary>A slip with round corners beside a disc.</summary>
    private static Pixels Paper()
    {
        const float slipHeight = 0.62f;
        var pixels = new Pixels(Cut * 2, Cut);
        for (var y = 0; y < Cut; y++)
        for (var x = 0; x < Cut * 2; x++)
        {
            var isDisc = x >= Cut;
            var half = new Vector2(Cut / 2f - 2, isDisc ? Cut / 2f - 2 : Cut / 2f * slipHeight);
            var radius = isDisc ? half.X : 9;
            var from = new Vector2(MathF.Abs(x % Cut + 0.5f - Cut / 2f), MathF.Abs(y + 0.5f - Cut / 2f)) - half;
            var outside = Vector2.Max(from + new Vector2(radius), Vector2.Zero).Length() - radius;
            pixels[x, y] = new Color(255, 255, 255, (int)(255 * Math.Clamp(0.5f - outside, 0, 1)));
        }
        return pixels;
    }
}
