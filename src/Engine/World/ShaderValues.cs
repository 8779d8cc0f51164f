/*
 * Holds the values that Shader.Apply looks up by name, first in the material, then in the globals.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.World;

/// <summary>Textures, numbers, vectors and matrices by the names that shaders call them.</summary>
public sealed class ShaderValues
{
    private readonly Dictionary<string, object?> _values = [];

    public void Set(string name, object? value)
    {
        if (value is not (null or float or Vector4 or Matrix or Texture2D))
            throw new ArgumentException($"A shader can't take a {value.GetType().Name} as {name}.");
        // Numbers are spread over a vector, 0.5 to (0.5, 0.5, 0.5, 0.5), because Apply reads them
        // back as its X.
        _values[name] = value is float number ? new Vector4(number) : value;
    }

    internal object? Find(string name) => _values.GetValueOrDefault(name);
}
