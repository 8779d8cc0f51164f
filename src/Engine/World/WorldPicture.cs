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
    private const int SmallSide = 256;

    private readonly TargetPainter _painter = new(device);
    private readonly QuadBatch _batch = new(device);
    private readonly Dictionary<(Point Size, bool IsSmooth), RenderTarget2D> _targets = [];
    private Effect? _copy;
    private Effect? _outline;
    private RenderTarget2D? _whole;
    private Rectangle _window;

    public void Fit(Rectangle window)
    {
        if (_whole?.Bounds.Size != window.Size)
        {
            Free();
            _whole = new RenderTarget2D(
                device,
                window.Width,
                window.Height,
                mipMap: false,
                SurfaceFormat.Color,
                DepthFormat.None,
                preferredMultiSampleCount: 0,
                RenderTargetUsage.PreserveContents
            );
        }
        _window = window;
    }

    /// <param name="draw">Fills the viewport with the part.</param>
    /// <param name="isSmooth">Costs twice as much.</param>
    public void Draw(Rectangle part, Action draw, bool isSmooth)
    {
        var drawn = DrawApart(part, draw, isSmooth);
        _copy ??= _painter.MakeEffect(
            "void main() { gl_FragColor = texture2D(_Part, uv * _Share.xy); }",
            [new ShaderValue("_Share")],
            ["_Part"]
        );
        _copy.Parameters["_Share"].SetValue(new Vector4(Share(part, drawn), 0, 0));
        Put(part, drawn, _copy, BlendState.Opaque);
    }

    /// <summary>Lays a green line with a white edge around what is drawn white.</summary>
    /// <param name="draw">Fills the viewport with a part a little larger.</param>
    public void Outline(Rectangle part, Action<Rectangle> draw)
    {
        var width = Math.Max(4, _window.Height / 130);
        var around = part; // the line comes from what lies beside it
        around.Inflate(width, width);
        var drawn = DrawApart(around, () => draw(around), isSmooth: true);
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
                vec3 colour = mix(vec3(1.0), vec3(0.49, 0.875, 0.4), line);
                gl_FragColor = vec4(colour, 1.0) * max(line, edge) * (1.0 - mask(vec2(0.0)));
            }
            """,
            [new ShaderValue("_Place"), new ShaderValue("_Width")],
            ["_Part"]
        );
        var corner = new Vector2((float)width / drawn.Width, (float)width / drawn.Height);
        var share = Share(part, drawn);
        _outline.Parameters["_Place"].SetValue(new Vector4(corner.X, corner.Y, share.X, share.Y));
        _outline.Parameters["_Width"].SetValue(new Vector4(corner, 0, 0));
        Put(part, drawn, _outline, BlendState.AlphaBlend);
    }

    public void Show(Rectangle clip, float opacity)
    {
        _batch.Begin();
        var corners = _batch.Add(_whole!, null, smooth: false, Rectangle.Intersect(clip, _window));
        for (var i = 0; i < 4; i++)
        {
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
        _outline?.Dispose();
        _batch.Dispose();
    }

    private RenderTarget2D DrawApart(Rectangle part, Action draw, bool isSmooth)
    {
        var target = TargetFor(part, isSmooth);
        var before = device.GetRenderTargets();
        device.SetRenderTarget(target);
        device.Clear(Color.Transparent);
        device.Viewport = new Viewport(0, 0, part.Width, part.Height);
        draw();
        device.SetRenderTargets(before);
        return target;
    }

    /// <summary>Two sizes do: a target for every size would take more time to make than it saves.</summary>
    private RenderTarget2D TargetFor(Rectangle part, bool isSmooth)
    {
        var isSmall = part.Width <= SmallSide && part.Height <= SmallSide;
        const int outline = 64;
        var size = isSmall ? new Point(SmallSide) : _window.Size + new Point(outline);
        if (_targets.TryGetValue((size, isSmooth), out var known))
            return known;
        return _targets[(size, isSmooth)] = new RenderTarget2D(
            device,
            size.X,
            size.Y,
            mipMap: false,
            SurfaceFormat.Color,
            DepthFormat.Depth24,
            isSmooth ? Samples : 0,
            RenderTargetUsage.DiscardContents
        );
    }

    private void Put(Rectangle part, RenderTarget2D drawn, Effect effect, BlendState blend)
    {
        effect.Parameters["_Part"].SetValue(drawn);
        device.SamplerStates[0] = SamplerState.PointClamp;
        var below = _window.Bottom - part.Bottom;
        var area = new Area(part.X - _window.X, below, part.Width, part.Height);
        _painter.On([new(_whole)], () => _painter.Paint(effect, area, blend));
    }

    private static Vector2 Share(Rectangle part, RenderTarget2D of) =>
        new((float)part.Width / of.Width, (float)part.Height / of.Height);

    private void Free()
    {
        foreach (var target in _targets.Values)
            target.Dispose();
        _targets.Clear();
        _whole?.Dispose();
    }
}
