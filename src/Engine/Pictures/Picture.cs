using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Pictures;

/// <summary>
/// A picture that can be shown. It is made from pixels on any thread and without a window; its texture appears when it
/// is first drawn. Several holders may share one: destroying it destroys it for all, and each can see that.
/// </summary>
public sealed class Picture(Pixels pixels) : IDisposable
{
    private Pixels? _pixels = pixels;
    private Texture2D? _texture;
    private Color[][]? _prepared;
    private bool _textureIsOld;

    /// <summary>One white pixel, for plain areas: the tint gives the colour.</summary>
    public static Picture White { get; } = new(new Pixels(1, 1, [Color.White]));

    public int Width { get; } = pixels.Width;
    public int Height { get; } = pixels.Height;

    /// <summary>What things on the stage are measured by: a photo may have been unpacked smaller than its file is.</summary>
    public Point NaturalSize { get; init; } = new(pixels.Width, pixels.Height);

    /// <summary>Colours may be changed in place; <see cref="Apply"/> shows them.</summary>
    public Pixels Pixels => _pixels ?? throw new ObjectDisposedException(nameof(Picture));

    /// <summary>Off: enlarged pixels stay sharp squares.</summary>
    public bool Smooth { get; set; } = true;

    public bool IsDestroyed => _pixels is null;

    public void Apply()
    {
        _prepared = null;
        _textureIsOld = true;
        WidgetFrames.Redraw();
    }

    /// <summary>The picture on the graphics card, its colours multiplied by alpha. Main thread only.</summary>
    public Texture2D Texture(GraphicsDevice device)
    {
        if (_texture is { IsDisposed: false } && !_textureIsOld)
            return _texture;

        if (_texture is not { IsDisposed: false })
            _texture = new Texture2D(device, Width, Height, mipmap: true, SurfaceFormat.Color);
        var levels = _prepared ?? Pixels.ForDrawing();
        for (var i = 0; i < levels.Length; i++)
            _texture.SetData(i, null, levels[i], 0, levels[i].Length);
        _prepared = null;
        _textureIsOld = false;
        return _texture;
    }

    /// <summary>Does on a worker what the first drawing would do on the main thread.</summary>
    public Picture Prepare()
    {
        _prepared = Pixels.ForDrawing();
        return this;
    }

    public void Destroy()
    {
        _pixels = null;
        _prepared = null;
        _texture?.Dispose();
        _texture = null;
    }

    void IDisposable.Dispose() => Destroy();
}
