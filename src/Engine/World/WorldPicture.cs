/*
 * Keeps a finished picture of a window and redraws only given rectangles of it. DrawApart renders
 * into a multisampled target with depth, taken from a cache by size, and a shader then copies the
 * result into _whole, which lasts from frame to frame. Fit must come first, since it makes _whole
 * and sets the window that places are counted from. After it Glide shifts the old pixels, Draw
 * replaces parts, Outline paints over them and Show puts the picture into the target in use.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.World;

/// <summary>
/// What a view saw last. Its parts are drawn apart, with depth and smooth edges, and put into place: that costs by the
/// pixel, so a pet that moves in a large room must not cost the room.
/// </summary>
internal sealed class WorldPicture(GraphicsDevice device) : IDisposable
{
    private const int Samples = 4;

    /// <summary>
    /// Places on the sheet from the last Lay, under the same index as the parts given to Draw.
    /// </summary>
    private readonly List<Rectangle> _laid = [];
    private readonly TargetPainter _painter = new(device);
    private readonly QuadBatch _batch = new(device);
    /// <summary>
    /// Shared by size, so what DrawApart returns holds only until the next call that picks the same
    /// size.
    /// </summary>
    private readonly Dictionary<Point, RenderTarget2D> _targets = [];
    private Effect? _copy;
    private Effect? _grade;
    private Effect? _outline;
    private RenderTarget2D? _whole;
    /// <summary>
    /// Glide paints here and swaps the two, since a texture can't be read while it is the target.
    /// </summary>
    private RenderTarget2D? _next;
    private Rectangle _window;

    /// <summary>
    /// A new size throws away all pixels, so the caller must then draw the whole window; a window
    /// that only moves keeps them. The cached part targets go too, because TargetFor sizes them by
    /// the window.
    /// </summary>
    public void Fit(Rectangle window)
    {
        if (_whole?.Bounds.Size != window.Size)
        {
            Free();
            (_whole, _next) = (MakeWhole(window.Size), MakeWhole(window.Size));
        }
        _window = window;
    }

    /// <summary>Moves all that was drawn by so many pixels. What comes in at the edges has to be drawn.</summary>
    public void Glide(Point way)
    {
        var copy = Copy();
        copy.Parameters["_Part"].SetValue(_whole);
        copy.Parameters["_Place"].SetValue(new Vector4(0, 0, 1, 1));
        device.SamplerStates[0] = SamplerState.PointClamp;
        _painter.On(
            [new(_next)],
            () => _painter.Paint(copy, AreaOf(ChangedParts.Moved(_window, way)), BlendState.Opaque)
        );
        (_whole, _next) = (_next, _whole);
    }

    /// <summary>All parts go through the same two steps together: each step makes the cores wait for one another.</summary>
    /// <param name="draw">Fills the viewport with a part.</param>
    /// <param name="lookUp">Other colours for all that is seen.</param>
    public void Draw(IReadOnlyList<Rectangle> parts, Action<Rectangle> draw, Texture2D? lookUp)
    {
        // There must be at least one part: Lay takes the widest and throws on none.
        var sheet = Lay(parts);
        var drawn = DrawApart(
            sheet,
            () =>
            {
                for (var i = 0; i < parts.Count; i++)
                {
                    device.Viewport = new Viewport(_laid[i]);
                    draw(parts[i]);
                }
            }
        );

        var copy = lookUp is null ? Copy() : Grade(lookUp);
        copy.Parameters["_Part"].SetValue(drawn);
        _painter.On(
            [new(_whole)],
            () =>
            {
                for (var i = 0; i < parts.Count; i++)
                {
                    copy.Parameters["_Place"].SetValue(Share(_laid[i], drawn));
                    // Sheet and window match pixel for pixel, so point sampling takes no colour
                    // from a neighbour on the sheet.
                    device.SamplerStates[0] = SamplerState.PointClamp;
                    _painter.Paint(copy, AreaOf(parts[i]), BlendState.Opaque);
                }
            }
        );
    }

    /// <summary>Lays a line with a white edge around what is drawn white.</summary>
    /// <param name="draw">Fills the viewport with a part a little larger.</param>
    public void Outline(Rectangle part, Color colour, Action<Rectangle> draw)
    {
        // A window 1080 high gives 8 pixels; below 650 it stays at 4.
        var width = Math.Max(4, _window.Height / 130);
        var around = part; // the line comes from what lies beside it
        around.Inflate(width, width);
        var drawn = DrawApart(around.Size, () => draw(around));
        // The shader looks at twelve points, 30 degrees apart, around each pixel. White found at
        // 0.6 of the width gives the line its colour, white found only at the full width gives the
        // white edge, and the last factor leaves out the figure itself. The colour is multiplied
        // by its cover, as AlphaBlend expects.
        _outline ??= _painter.MakeEffect(
            """
            float mask(vec2 way) { return texture2D(_Part, _Place.xy + uv * _Place.zw + way * _Width.xy).r; }
            void main() {
                float line = 0.0;
                float edge = 0.0;
                for (int i = 0; i < 12; i++) {
                    float turn = float(i) * 0.5235988;
                    vec2 way = vec2(cos(turn), sin(turn));
                    line = max(line, mask(way * 0.6));
                    edge = max(edge, mask(way));
                }
                vec3 colour = mix(vec3(1.0), _Colour.rgb, line);
                gl_FragColor = vec4(colour, 1.0) * max(line, edge) * (1.0 - mask(vec2(0.0)));
            }
            """,
            [new ShaderValue("_Place"), new ShaderValue("_Width"), new ShaderValue("_Colour")],
            ["_Part"]
        );
        // The drawn area has a margin of one width on each side. Reading starts inside it, so
        // looking beside the part still finds drawn pixels.
        var inner = new Rectangle(width, width, part.Width, part.Height);
        _outline.Parameters["_Part"].SetValue(drawn);
        _outline.Parameters["_Place"].SetValue(Share(inner, drawn));
        // Widths are shares of the target, apart for each axis as it needn't be square: 8 pixels
        // of 1024 by 512 are 0.0078 and 0.0156.
        _outline
            .Parameters["_Width"]
            .SetValue(new Vector4((float)width / drawn.Width, (float)width / drawn.Height, 0, 0));
        _outline.Parameters["_Colour"].SetValue(colour.ToVector4());
        device.SamplerStates[0] = SamplerState.PointClamp;
        _painter.On([new(_whole)], () => _painter.Paint(_outline, AreaOf(part), BlendState.AlphaBlend));
    }

    public void Show(Rectangle clip, float opacity)
    {
        _batch.Begin();
        var corners = _batch.Add(_whole!, null, smooth: false, Rectangle.Intersect(clip, _window));
        for (var i = 0; i < 4; i++)
        {
            // Corners run left to right, then down: i = 2 gives right 0 and below 1, the lower
            // left.
            var (right, below) = (i % 2, i / 2);
            var corner = new Vector3(_window.X + right * _window.Width, _window.Y + below * _window.Height, 0);
            corners[i] = new(corner, Color.White * opacity, new Vector2(right, below));
        }
        _batch.Flush();
    }

    public void Dispose()
    {
        Free();
        _copy?.Dispose();
        _grade?.Dispose();
        _outline?.Dispose();
        _batch.Dispose();
    }

    private RenderTarget2D DrawApart(Point size, Action draw)
    {
        var target = TargetFor(size);
        var before = device.GetRenderTargets();
        device.SetRenderTarget(target);
        device.Clear(Color.Transparent);
        // The target may be larger than asked for; what lies beyond the size stays transparent.
        device.Viewport = new Viewport(0, 0, size.X, size.Y);
        draw();
        // Leaving the target merges its samples into the texture, which has to happen before a
        // caller reads it.
        device.SetRenderTargets(before);
        return target;
    }

    /// <summary>
    /// A target costs by its own size, whatever is drawn there, yet one for every size would take more time to make than
    /// it saves.
    /// </summary>
    private RenderTarget2D TargetFor(Point needed)
    {
        // Doubling keeps the number of different sizes small: 300 by 100 gets 512 by 128.
        var size = new Point(128);
        while (size.X < needed.X)
            size.X *= 2;
        while (size.Y < needed.Y)
            size.Y *= 2;
        const int outline = 64;
        var whole = _window.Size + new Point(outline);
        // For a window of 800 by 600, whole is 864 by 664. A part of 700 by 600 would get 1024 by
        // 1024, which is more pixels, so it takes whole instead. The extra 64 hold the margins of
        // Outline up to a width of 32 on each side.
        if (size.X * size.Y > whole.X * whole.Y && needed.X <= whole.X && needed.Y <= whole.Y)
            size = whole;
        if (_targets.TryGetValue(size, out var known))
            return known;
        return _targets[size] = new RenderTarget2D(
            device,
            size.X,
            size.Y,
            mipMap: false,
            SurfaceFormat.Color,
            DepthFormat.Depth24,
            Samples,
            RenderTargetUsage.DiscardContents
        );
    }

    /// <summary>
    /// Contents must be preserved, because later calls paint only some parts and rely on the rest
    /// being there.
    /// </summary>
    private RenderTarget2D MakeWhole(Point size) =>
        new(
            device,
            size.X,
            size.Y,
            mipMap: false,
            SurfaceFormat.Color,
            DepthFormat.None,
            preferredMultiSampleCount: 0,
            RenderTargetUsage.PreserveContents
        );

    private Effect Copy() =>
        _copy ??= _painter.MakeEffect(
            "void main() { gl_FragColor = texture2D(_Part, _Place.xy + uv * _Place.zw); }",
            [new ShaderValue("_Place")],
            ["_Part"]
        );

    /// <summary>
    /// The effect is made once, but table and size are set on each call, as lookUp may be another
    /// one.
    /// </summary>
    private Effect Grade(Texture2D lookUp)
    {
        _grade ??= _painter.MakeEffect(
            GameLUT.Shader + "void main() { gl_FragColor = graded(texture2D(_Part, _Place.xy + uv * _Place.zw)); }",
            [new ShaderValue("_Place"), new ShaderValue("_Sides")],
            ["_Part", "_LookUpTex"]
        );
        _grade.Parameters["_LookUpTex"].SetValue(lookUp);
        _grade.Parameters["_Sides"].SetValue(new Vector4(lookUp.Width, lookUp.Height, 0, 0));
        device.SamplerStates[1] = SamplerState.LinearClamp;
        return _grade;
    }

    /// <summary>Finds a place for each part on one sheet, in rows.</summary>
    /// <returns>The sheet's size.</returns>
    private Point Lay(IReadOnlyList<Rectangle> parts)
    {
        _laid.Clear();
        // A row is as wide as the widest part at least, so any part fits into an empty row. Parts
        // of 300x40, 200x60 and 100x10 go to (0,0), (300,0) and, as 600 exceeds 512, to (0,60);
        // the sheet is 500x70.
        var (width, at, rowHeight) = (Math.Max(512, parts.Max(part => part.Width)), Point.Zero, 0);
        var sheet = Point.Zero;
        foreach (var part in parts)
        {
            if (at.X + part.Width > width)
                (at, rowHeight) = (new Point(0, at.Y + rowHeight), 0);
            _laid.Add(new Rectangle(at, part.Size));
            at.X += part.Width;
            rowHeight = Math.Max(rowHeight, part.Height);
            sheet = new Point(Math.Max(sheet.X, at.X), Math.Max(sheet.Y, at.Y + part.Height));
        }
        return sheet;
    }

    /// <summary>
    /// Counts y upwards from the window's lower edge: in a window from 100 to 700, a part from 150
    /// to 200 gets y = 500.
    /// </summary>
    private Area AreaOf(Rectangle part) =>
        new(part.X - _window.X, _window.Bottom - part.Bottom, part.Width, part.Height);

    private static Vector4 Share(Rectangle part, Texture2D of) =>
        new Vector4(part.X, part.Y, part.Width, part.Height) / new Vector4(of.Width, of.Height, of.Width, of.Height);

    private void Free()
    {
        foreach (var target in _targets.Values)
            target.Dispose();
        _targets.Clear();
        _whole?.Dispose();
        _next?.Dispose();
    }
}
