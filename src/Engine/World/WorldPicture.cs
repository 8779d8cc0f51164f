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
    private Effect? _copy;
    private RenderTarget2D? _small;
    private RenderTarget2D? _large;
    private RenderTarget2D? _whole;
    private Rectangle _window;

    public void Fit(Rectangle window)
    {
        if (_whole?.Bounds.Size != window.Size)
        {
            _whole?.Dispose();
            _large?.Dispose();
            _large = null;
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

    public void Draw(Rectangle part, Action draw)
    {
        var target =
            part.Width <= SmallSide && part.Height <= SmallSide
                ? _small ??= WithDepth(SmallSide, SmallSide)
                : _large ??= WithDepth(_window.Width, _window.Height);
        var before = device.GetRenderTargets();
        device.SetRenderTarget(target);
        device.Clear(Color.Transparent);
        device.Viewport = new Viewport(0, 0, part.Width, part.Height);
        draw();

        device.SetRenderTarget(_whole);
        _copy ??= _painter.MakeEffect(
            "void main() { gl_FragColor = texture2D(_Part, uv * _Share.xy); }",
            [new ShaderValue("_Share")],
            ["_Part"]
        );
        _copy.Parameters["_Part"].SetValue(target);
        var share = new Vector2((float)part.Width / target.Width, (float)part.Height / target.Height);
        _copy.Parameters["_Share"].SetValue(new Vector4(share, 0, 0));
        device.SamplerStates[0] = SamplerState.PointClamp;
        var below = _window.Bottom - part.Bottom;
        _painter.Paint(_copy, new Area(part.X - _window.X, below, part.Width, part.Height));
        device.SetRenderTargets(before);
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
        _small?.Dispose();
        _large?.Dispose();
        _whole?.Dispose();
        _copy?.Dispose();
        _batch.Dispose();
    }

    private RenderTarget2D WithDepth(int width, int height) =>
        new(
            device,
            width,
            height,
            mipMap: false,
            SurfaceFormat.Color,
            DepthFormat.Depth24,
            Samples,
            RenderTargetUsage.DiscardContents
        );
}
