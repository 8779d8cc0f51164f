using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Window;
using Zorvishek.School.Core;

namespace Zorvishek.School.Drawing;

/// <summary>
/// A sheet that is painted on by the graphics card. Strokes are given in shares of it, from (0, 0) lower left to (1, 1)
/// upper right, areas in pixels from the lower left one.
/// </summary>
public sealed class CanvasTexture(ProgramWindow window) : IFrameStep, IDisposable
{
    /// <summary>Prints of a brush that lie closer than this, in pixels, look like one.</summary>
    private const float ClosestStamps = 0.5f;

    private static readonly Vector2 s_defaultBrush = new(16);
    private static readonly Picture s_noMask = new(new Pixels(1, 1));

    private const string BlitShader = """
        void main() {
            vec4 colour = texture2D(_MainTex, uv);
            if (colour.a == 0.0 || texture2D(_MaskTex, viewport.xy + uv * viewport.zw).a > 0.5) discard;
            gl_FragColor = colour * tint;
        }
        """;

    private const string HsvShader = """
        vec3 hsvOf(vec3 c) {
            float value = max(c.r, max(c.g, c.b));
            float range = value - min(c.r, min(c.g, c.b));
            if (range <= 0.0) return vec3(0.0, 0.0, value);
            float hue = c.r == value ? (c.g - c.b) / range
                : c.g == value ? (c.b - c.r) / range + 2.0
                : (c.r - c.g) / range + 4.0;
            return vec3(mod(hue, 6.0) / 6.0, range / value, value);
        }
        void main() {
            vec4 colour = texture2D(_MainTex, uv);
            gl_FragColor = vec4(hsvOf(colour.rgb), colour.a);
        }
        """;

    private readonly TargetPainter _painter = new(window.GraphicsDevice);
    private readonly BrushStamps _stamps = new(window.GraphicsDevice);
    private Effect? _blit;
    private Effect? _toHsv;
    private Texture2D? _mask;
    private RenderTarget2D? _output;
    private RenderTarget2D? _hsv;
    private bool _isOutputGiven;
    private Picture? _brush;
    private Pixels? _colors;
    private float _hueOverTime;
    private (Vector2 From, Vector2 To)? _painted;

    /// <summary>Of an empty canvas.</summary>
    public Color ClearColor { get; set; } = new(255, 255, 255, 0);

    public bool IsCreated() => _output is not null;

    public void GetSize(out int width, out int height) => (width, height) = (Output.Width, Output.Height);

    /// <summary>What is seen. Its colours are not multiplied by their alpha.</summary>
    public Texture2D GetTexture() => Output;

    /// <summary>The same picture as hue, saturation and value. It is made anew for each who asks.</summary>
    public Texture2D GetHSVTexture()
    {
        Flush();
        var effect = _toHsv ??= _painter.MakeEffect(HsvShader, values: [], textures: ["_MainTex"]);
        var hsv = _hsv ??= NewTarget(Output.Width, Output.Height);
        effect.Parameters["_MainTex"].SetValue(Output);
        _painter.On(
            [new(hsv)],
            () =>
            {
                _painter.Device.SamplerStates[0] = SamplerState.PointClamp;
                _painter.Paint(effect, new Area(0, 0, hsv.Width, hsv.Height));
            }
        );
        return hsv;
    }

    /// <summary>
    /// All that has been painted up to now. It is read back only when somebody asks, so that painting waits for nothing,
    /// and never changes again: a worker may take its time with it.
    /// </summary>
    public Pixels GetColors()
    {
        Flush();
        return _colors ??= Pixels.Read(Output);
    }

    /// <summary>Makes an empty canvas in place of the one before.</summary>
    public void Create(int width, int height)
    {
        FreeTargets();
        _output = NewTarget(width, height);
        Clear();
    }

    /// <summary>Goes on painting on a picture of somebody else's.</summary>
    public void Create(RenderTarget2D target)
    {
        FreeTargets();
        (_output, _isOutputGiven) = (target, true);
    }

    public void Clear()
    {
        _stamps.Forget();
        _painter.Clear([new(Output)], ClearColor);
        _colors = null;
    }

    /// <summary>Where it is opaque, nothing can be painted. It is as large as the canvas.</summary>
    public void SetMask(Pixels mask)
    {
        ClearMask();
        _mask = new Texture2D(_painter.Device, mask.Width, mask.Height);
        mask.Write(_mask);
    }

    public void ClearMask()
    {
        Flush();
        _mask?.Dispose();
        _mask = null;
    }

    /// <summary>One print of the brush.</summary>
    public void Draw(Vector2 place, Picture? brush, float brushSize, Color color) =>
        DrawSmooth(place, place, brush, brushSize, color, stepSize: 0.2f);

    public void DrawSmooth(Vector2 from, Vector2 to, Picture? brush, float brushSize, Color color, float stepSize)
    {
        var hsv = ColorUtils.Rgba2Hsv(color.ToVector4());
        DrawSmooth(from, to, brush, brushSize, hsv, hsv, stepSize);
    }

    public void EraseSmooth(Vector2 from, Vector2 to, Picture? brush, float brushSize, float stepSize) =>
        DrawSmooth(from, to, brush, brushSize, ClearColor, stepSize);

    /// <summary>A rainbow that goes on from stroke to stroke.</summary>
    /// <param name="frequency">How often a second it runs through all colours.</param>
    public void DrawHueOverTime(
        Vector2 from,
        Vector2 to,
        Picture? brush,
        float brushSize,
        float time,
        float frequency,
        float stepSize
    )
    {
        var hue = time * frequency % 1;
        DrawSmooth(from, to, brush, brushSize, new(_hueOverTime, 1, 1, 1), new(hue, 1, 1, 1), stepSize);
        _hueOverTime = hue;
    }

    /// <summary>
    /// Prints the brush again and again along the way, half its size, while the colour runs from one to the other.
    /// </summary>
    /// <param name="stepSize">How far the prints lie from each other, next to the brush's size.</param>
    public void DrawSmooth(
        Vector2 from,
        Vector2 to,
        Picture? brush,
        float brushSize,
        Vector4 hsvFrom,
        Vector4 hsvTo,
        float stepSize
    )
    {
        var canvas = new Vector2(Output.Width, Output.Height);
        var brushPixels = brush is null ? s_defaultBrush : new Vector2(brush.Width, brush.Height);
        var step = (brushPixels / canvas).LengthSquared() * brushSize * stepSize;
        if (!(step > 0))
        {
            Logger.Log($"Brush step size is not valid! {step}");
            return;
        }

        if (brush != _brush)
            Flush();
        _brush = brush;
        var size = brushPixels * brushSize / 2 / canvas;
        var way = to - from;
        var direction = way == Vector2.Zero ? way : Vector2.Normalize(way);
        if (way != Vector2.Zero)
            step = Math.Max(step, ClosestStamps / (direction * canvas).Length());
        var length = way.Length() + step;
        NotePainted(Vector2.Min(from, to) - size, Vector2.Max(from, to) + size);
        for (var gone = 0f; gone < length; gone += step)
        {
            if (_stamps.IsFull)
                Flush();
            var place = from + direction * gone;
            var hsv = Vector4.Lerp(hsvFrom, hsvTo, gone / length);
            hsv.X -= hsv.X > 1 ? 1 : 0; // a rainbow may begin anywhere on the circle
            _stamps.Add(new Area(place.X - size.X / 2, place.Y - size.Y / 2, size.X, size.Y), ColorUtils.HsvToRgb(hsv));
        }
    }

    /// <summary>Lays a picture into an area. Where it is quite transparent, the canvas stays.</summary>
    public void BlitTexture(Texture2D texture, Color color, Rectangle area)
    {
        Flush();
        _blit ??= MakeBlit();
        _painter.On(
            [new(Output)],
            () =>
            {
                var (width, height) = ((float)Output.Width, (float)Output.Height);
                _blit.Parameters["_MainTex"].SetValue(texture);
                _blit.Parameters["_MaskTex"].SetValue(Mask);
                _blit.Parameters["tint"].SetValue(color.ToVector4());
                // from the upper left corner, as textures are read
                _blit
                    .Parameters["viewport"]
                    .SetValue(
                        new Vector4(
                            area.X / width,
                            1 - (area.Y + area.Height) / height,
                            area.Width / width,
                            area.Height / height
                        )
                    );
                _painter.Device.SamplerStates[0] = SamplerState.PointClamp;
                _painter.Device.SamplerStates[1] = SamplerState.PointClamp;
                _painter.Paint(_blit, new Area(area.X, area.Y, area.Width, area.Height));
            }
        );
        _colors = null;
    }

    public void SetPixels(Pixels pixels, Color color, int x, int y)
    {
        using var texture = new Texture2D(_painter.Device, pixels.Width, pixels.Height);
        pixels.Write(texture);
        BlitTexture(texture, color, new Rectangle(x, y, pixels.Width, pixels.Height));
    }

    /// <summary>Paints single pixels.</summary>
    /// <param name="shape">Their numbers, row after row from the lowest.</param>
    public void SetPixels(ReadOnlySpan<int> shape, Color color)
    {
        if (shape.Length > 0)
            SetPixels(Patch.Of(shape, Output.Width, color));
    }

    public void SetPixels(Patch patch) => SetPixels(patch.Pixels, Color.White, patch.Left, patch.Bottom);

    public void OnFrame() => Flush();

    /// <summary>Where strokes have changed the canvas since the last call, in shares of it.</summary>
    public Area? TakePainted()
    {
        if (_painted is not var (from, to))
            return null;
        _painted = null;
        return new Area(from.X, from.Y, to.X - from.X, to.Y - from.Y);
    }

    public void Dispose()
    {
        FreeTargets();
        _mask?.Dispose();
        _blit?.Dispose();
        _toHsv?.Dispose();
        _stamps.Dispose();
    }

    private RenderTarget2D Output => _output ?? throw NotCreated();

    private Texture2D Mask => _mask ?? s_noMask.Texture(_painter.Device);

    private static InvalidOperationException NotCreated() => new("Framebuffer is not created yet!");

    private void NotePainted(Vector2 from, Vector2 to) =>
        _painted = _painted is var (a, b) ? (Vector2.Min(a, from), Vector2.Max(b, to)) : (from, to);

    /// <summary>Paints all strokes of this frame together.</summary>
    private void Flush()
    {
        if (_stamps.IsEmpty)
            return;

        var brush = (_brush ?? Picture.White).Texture(_painter.Device);
        _painter.On([new(Output)], () => _stamps.Paint(brush, Mask));
        _colors = null;
    }

    private Effect MakeBlit() =>
        _painter.MakeEffect(
            BlitShader,
            [new ShaderValue("tint"), new ShaderValue("viewport")],
            textures: ["_MainTex", "_MaskTex"]
        );

    private RenderTarget2D NewTarget(int width, int height) =>
        new(
            _painter.Device,
            width,
            height,
            mipMap: false,
            SurfaceFormat.Color,
            DepthFormat.None,
            preferredMultiSampleCount: 0,
            RenderTargetUsage.PreserveContents
        );

    private void FreeTargets()
    {
        _stamps.Forget();
        if (!_isOutputGiven)
            _output?.Dispose();
        _hsv?.Dispose();
        (_output, _hsv, _colors, _isOutputGiven) = (null, null, null, false);
    }
}
