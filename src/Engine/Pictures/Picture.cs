using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine;

/// <summary>
/// A picture that can be shown. It is made from pixels on any thread and without a window; its texture appears when it
/// is first drawn. Several holders may share one: destroying it destroys it for all, and each can see that.
/// </summary>
public sealed class Picture(Pixels pixels) : IDisposable
{
    private Pixels? _pixels = pixels;
    private Texture2D? _texture;
    private bool _textureIsOld;

    public int Width { get; } = pixels.Width;
    public int Height { get; } = pixels.Height;

    /// <summary>Colours may be changed in place; <see cref="Apply"/> shows them.</summary>
    public Pixels Pixels => _pixels ?? throw new ObjectDisposedException(nameof(Picture));

    /// <summary>Off: enlarged pixels stay sharp squares.</summary>
    public bool Smooth { get; set; } = true;

    public bool IsDestroyed => _pixels is null;

    public void Apply() => _textureIsOld = true;

    /// <summary>The picture on the graphics card, its colours multiplied by alpha. Main thread only.</summary>
    public Texture2D Texture(GraphicsDevice device)
    {
        if (_texture is { IsDisposed: false } && !_textureIsOld)
            return _texture;

        if (_texture is not { IsDisposed: false })
            _texture = new Texture2D(device, Width, Height);
        Pixels.Write(_texture, premultiplied: true);
        _textureIsOld = false;
        return _texture;
    }

    public void Destroy()
    {
        _pixels = null;
        _texture?.Dispose();
        _texture = null;
    }

    void IDisposable.Dispose() => Destroy();
}
