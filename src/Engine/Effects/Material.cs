using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.Effects;

/// <summary>A shader with the textures and values that one picture, or several, gives to it.</summary>
public sealed class Material(Shader shader)
{
    private readonly Dictionary<string, Picture> _pictures = [];
    private readonly Dictionary<string, Vector4> _values = [];

    public Shader Shader { get; } = shader;

    /// <summary>A picture is shown only where the mask is opaque.</summary>
    public static Material MaskedBy(Picture mask) => new Material(Shader.Mask).Set("_MaskTex", mask);

    public Material Set(string name, Picture picture)
    {
        _pictures[name] = picture;
        WidgetFrames.Redraw();
        return this;
    }

    public Material Set(string name, Vector4 value)
    {
        _values[name] = value;
        WidgetFrames.Redraw();
        return this;
    }

    internal Effect Prepare(GraphicsDevice device)
    {
        var effect = Shader.Effect(device);
        foreach (var (name, picture) in _pictures)
            effect.Parameters[name].SetValue(picture.IsDestroyed ? null : picture.Texture(device));
        foreach (var (name, value) in _values)
            effect.Parameters[name].SetValue(value);
        return effect;
    }
}
