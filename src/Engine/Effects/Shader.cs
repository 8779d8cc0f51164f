using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.Effects;

/// <summary>
/// How a picture on the stage is coloured in: GLSL with a function <c>vec4 colour(vec4 picture, vec4 tint, vec2 uv)</c>
/// that gives the pixel, its red, green and blue multiplied by alpha as the two given are.
/// </summary>
public sealed class Shader(string colour, string[]? textures = null, ShaderValue[]? values = null)
{
    /// <summary>The name of the texture that a picture shows itself. It comes first.</summary>
    private const string Picture = "_MainTex";

    private const string Vertex = """
        attribute vec4 position;
        attribute vec4 vertexTint;
        attribute vec2 vertexUv;
        varying vec4 tint;
        varying vec2 uv;
        void main() {
            tint = vertexTint;
            uv = vertexUv;
            gl_Position = position;
            turnForTarget();
        }
        """;

    private static readonly ShaderInput[] s_inputs =
    [
        new("position", VertexElementUsage.Position),
        new("vertexTint", VertexElementUsage.Color),
        new("vertexUv", VertexElementUsage.TextureCoordinate),
    ];

    private Effect? _effect;

    public static Shader Plain { get; } =
        new("vec4 colour(vec4 picture, vec4 tint, vec2 uv) { return picture * tint; }");

    /// <summary>For surfaces whose colours are not multiplied by their alpha.</summary>
    public static Shader Straight { get; } =
        new(
            """
            vec4 colour(vec4 picture, vec4 tint, vec2 uv) { return vec4(picture.rgb * picture.a, picture.a) * tint; }
            """
        );

    /// <summary>Shows the picture only where "_MaskTex", stretched over it, is opaque.</summary>
    public static Shader Mask { get; } =
        new(
            """
            vec4 colour(vec4 picture, vec4 tint, vec2 uv) { return picture * tint * texture2D(_MaskTex, uv).a; }
            """,
            textures: ["_MaskTex"]
        );

    /// <summary>The picture's shape in the colour of the tint, for its shadow.</summary>
    public static Shader Silhouette { get; } =
        new("vec4 colour(vec4 picture, vec4 tint, vec2 uv) { return tint * picture.a; }");

    /// <summary>Without colours, as things look that cannot be had yet.</summary>
    public static Shader Grey { get; } =
        new(
            """
            vec4 colour(vec4 picture, vec4 tint, vec2 uv) {
                return vec4(vec3(dot(picture.rgb, vec3(0.299, 0.587, 0.114))), picture.a) * tint;
            }
            """
        );

    internal Effect Effect(GraphicsDevice device)
    {
        if (_effect is { IsDisposed: false })
            return _effect;

        return _effect = GlslEffect.Create(
            device,
            Vertex,
            $$"""
            varying vec4 tint;
            varying vec2 uv;
            {{colour}}
            void main() { gl_FragColor = colour(texture2D({{Picture}}, uv, -0.5), tint, uv); }
            """,
            s_inputs,
            vertexValues: [],
            values ?? [],
            [Picture, .. textures ?? []]
        );
    }
}
