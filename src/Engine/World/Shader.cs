using System.Text.RegularExpressions;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.Engine.World;

/// <summary>
/// How surfaces of the world look: a file of <c>assets/shaders</c> with a GLSL function <c>vec4 colour()</c> that gives
/// the pixel, its red, green and blue multiplied by alpha. It may use
/// <list type="bullet">
/// <item><c>uv</c>, <c>tint</c> and <c>place</c>: the corner's place in the picture, its colour, and where it is in the world;</item>
/// <item><c>towardsEye()</c>: which way the surface looks; meshes carry no normals;</item>
/// <item><c>_MainTex</c> and <c>_Color</c>, and what it declares itself: <c>uniform sampler2D</c>, <c>float</c>, <c>vec4</c> or
/// <c>mat4</c>, taken from the material, else from the view (<see cref="WorldView.Globals"/>).</item>
/// </list>
/// A line <c>// blended</c> has it drawn after all that is solid, from far to near.
/// </summary>
public sealed partial class Shader
{
    private const string Vertex = """
        attribute vec4 position;
        attribute vec4 vertexTint;
        attribute vec2 vertexUv;
        varying vec4 tint;
        centroid varying vec2 uv;
        centroid varying vec3 place;
        void main() {
            tint = vertexTint;
            uv = vertexUv;
            place = (position * _ObjectToWorld).xyz;
            gl_Position = position * _ObjectToClip;
            turnForTarget();
        }
        """;

    private static readonly ShaderInput[] s_inputs =
    [
        new("position", VertexElementUsage.Position),
        new("vertexTint", VertexElementUsage.Color),
        new("vertexUv", VertexElementUsage.TextureCoordinate),
    ];
    private static readonly ShaderValue[] s_ofVertex = [new("_ObjectToWorld", 4), new("_ObjectToClip", 4)];
    private static readonly Dictionary<string, Shader> s_found = [];

    private readonly string _text;
    private readonly string[] _textures;
    private readonly ShaderValue[] _values;
    private Effect? _effect;

    private Shader(string name, string text)
    {
        Name = name;
        IsBlended = Blended().IsMatch(text);
        var declared = Declaration().Matches(text);
        _textures = ["_MainTex", .. NamesOf("sampler2D")];
        _values =
        [
            new("_Color"),
            new("_Forward"),
            .. NamesOf("float").Select(value => new ShaderValue(value, 1, 1)),
            .. NamesOf("vec4").Select(value => new ShaderValue(value)),
            .. NamesOf("mat4").Select(value => new ShaderValue(value, 4)),
        ];
        _text = Declaration().Replace(text, "");

        IEnumerable<string> NamesOf(string type) =>
            declared.Where(d => d.Groups["type"].Value == type).Select(d => d.Groups["name"].Value);
    }

    public string Name { get; }
    public bool IsBlended { get; }

    /// <summary>Nothing when there is no such shader.</summary>
    public static Shader? Find(string name)
    {
        if (s_found.TryGetValue(name, out var found))
            return found;
        var path = Assets.At("shaders", name + ".glsl");
        // the name may come from a file that somebody else has written
        if (!PlainName().IsMatch(name) || !File.Exists(path))
            return null;
        return s_found[name] = new Shader(name, File.ReadAllText(path));
    }

    /// <summary>Makes everything ready for drawing with these values.</summary>
    internal void Apply(GraphicsDevice device, Material material, ShaderValues globals, Matrix toWorld, Matrix toClip)
    {
        var effect = Effect(device);
        effect.Parameters["_ObjectToWorld"].SetValue(toWorld);
        effect.Parameters["_ObjectToClip"].SetValue(toWorld * toClip);
        foreach (var texture in _textures)
        {
            var shown = (Texture2D?)(material.Find(texture) ?? globals.Find(texture));
            effect.Parameters[texture].SetValue(shown ?? Picture.White.Texture(device));
        }
        foreach (var value in _values)
        {
            var given = material.Find(value.Name) ?? globals.Find(value.Name);
            if (value.Rows > 1)
                effect.Parameters[value.Name].SetValue(given as Matrix? ?? Matrix.Identity);
            else if (value.Columns == 1)
                effect.Parameters[value.Name].SetValue((given as Vector4? ?? Vector4.One).X);
            else
                effect.Parameters[value.Name].SetValue(given as Vector4? ?? Vector4.One);
        }
        effect.CurrentTechnique.Passes[0].Apply();
    }

    private Effect Effect(GraphicsDevice device) =>
        _effect is { IsDisposed: false }
            ? _effect
            : _effect = GlslEffect.Create(
                device,
                Vertex,
                $$"""
                varying vec4 tint;
                centroid varying vec2 uv; // within the triangle also at its edges
                centroid varying vec3 place;
                vec3 towardsEye() {
                    vec3 side = cross(dFdx(place), dFdy(place));
                    float size = length(side); // nothing where a triangle only touches a pixel
                    return size > 0.0 ? side * (-sign(dot(side, _Forward.xyz)) / size) : vec3(0.0);
                }
                {{_text}}
                void main() { gl_FragColor = colour(); }
                """,
                s_inputs,
                s_ofVertex,
                _values,
                _textures
            );

    [GeneratedRegex(@"^uniform (?<type>\w+) (?<name>\w+);", RegexOptions.Multiline)]
    private static partial Regex Declaration();

    [GeneratedRegex("^// blended$", RegexOptions.Multiline)]
    private static partial Regex Blended();

    [GeneratedRegex(@"^[\w ]+(/[\w ]+)*$")]
    private static partial Regex PlainName();
}
