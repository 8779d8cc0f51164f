using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.World;

/// <summary>A shader with the textures and values that surfaces give to it.</summary>
public sealed class Material(Shader shader)
{
    private readonly ShaderValues _values = new();

    public Shader Shader { get; } = shader;

    /// <summary>Red, green, blue and alpha from 0 to 1.</summary>
    public Vector4 Color
    {
        get => _values.Find("_Color") as Vector4? ?? Vector4.One;
        set => _values.Set("_Color", value);
    }

    /// <summary>Nothing is white.</summary>
    public Texture2D? MainTexture
    {
        get => _values.Find("_MainTex") as Texture2D;
        set => _values.Set("_MainTex", value);
    }

    public void Set(string name, object? value) => _values.Set(name, value);

    internal object? Find(string name) => _values.Find(name);
}
