/*
 * Collects brush prints as four corners each and draws them in one call. Add fills a growing
 * array, and Paint sends it with a fixed index table and starts again from zero; Forget drops the
 * prints undrawn. The caller watches IsFull and IsEmpty, since neither Add nor Paint checks them.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Drawing;

/// <summary>
/// The prints of a brush, thousands in a frame, sent to the graphics card together. Colours are written as they are: a
/// painted pixel reads back as exactly its colour, and nothing is smoothed, for a blend of two would be a wrong colour.
/// </summary>
internal sealed class BrushStamps : IDisposable
{
    /// <summary>
    /// Indices are signed shorts: 32767 / 4 gives 8191 stamps, whose last corner is number 32763.
    /// </summary>
    private const int MostStamps = short.MaxValue / 4;

    private const string VertexShader = """
        attribute vec4 position;
        attribute vec2 corner;
        attribute vec4 stampColour;
        varying vec2 uv;
        varying vec2 place;
        varying vec4 colour;
        void main() {
            uv = corner;
            place = vec2(position.x, -position.y) * 0.5 + 0.5;
            colour = stampColour;
            gl_Position = position;
            turnForTarget();
        }
        """;

    /// <summary>
    /// The brush gives only its shape: alpha below 0.5 is dropped, the rest gets the stamp's full
    /// colour. Mask alpha above 0.5 keeps the canvas pixel untouched.
    /// </summary>
    private const string PixelShader = """
        varying vec2 uv;
        varying vec2 place;
        varying vec4 colour;
        void main() {
            if (texture2D(_MainTex, uv).a < 0.5 || texture2D(_MaskTex, place).a > 0.5) discard;
            gl_FragColor = colour;
        }
        """;

    private static readonly short[] s_indices = Indices();

    private readonly GraphicsDevice _device;
    private readonly Effect _effect;
    private Stamp[] _corners = new Stamp[4 * 64];
    private int _count;

    public BrushStamps(GraphicsDevice device)
    {
        _device = device;
        _effect = GlslEffect.Create(
            device,
            VertexShader,
            PixelShader,
            [
                new("position", VertexElementUsage.Position),
                new("corner", VertexElementUsage.TextureCoordinate),
                new("stampColour", VertexElementUsage.TextureCoordinate, 1),
            ],
            vertexValues: [],
            pixelValues: [],
            textures: ["_MainTex", "_MaskTex"]
        );
    }

    public bool IsEmpty => _count == 0;
    /// <summary>
    /// Once true, Paint or Forget must come before the next Add, for the index table ends here.
    /// </summary>
    public bool IsFull => _count == MostStamps;

    /// <param name="area">In shares of the canvas, from its lower left corner.</param>
    public void Add(Area area, Vector4 colour)
    {
        if (_corners.Length < (_count + 1) * 4)
            Array.Resize(ref _corners, _corners.Length * 2);

        var corners = _corners.AsSpan(_count++ * 4, 4);
        // Shares of 0 to 1 become clip space of -1 to 1: 0.25 gives -0.5.
        var (left, right) = (area.Left * 2 - 1, area.Right * 2 - 1);
        var (bottom, top) = (area.Bottom * 2 - 1, area.Top * 2 - 1);
        corners[0] = new(new(left, top, 0), new(0, 0), colour);
        corners[1] = new(new(right, top, 0), new(1, 0), colour);
        corners[2] = new(new(left, bottom, 0), new(0, 1), colour);
        corners[3] = new(new(right, bottom, 0), new(1, 1), colour);
    }

    public void Forget() => _count = 0;

    /// <summary>Paints on the current target.</summary>
    public void Paint(Texture2D brush, Texture2D mask)
    {
        // Opaque overwrites the target, and without a depth test later stamps cover earlier ones.
        _device.BlendState = BlendState.Opaque;
        _device.DepthStencilState = DepthStencilState.None;
        _device.RasterizerState = RasterizerState.CullNone;
        _effect.Parameters["_MainTex"].SetValue(brush);
        _effect.Parameters["_MaskTex"].SetValue(mask);
        _effect.CurrentTechnique.Passes[0].Apply();
        // Linear filtering of the brush moves only the edge where alpha crosses 0.5; it can't mix
        // colours.
        _device.SamplerStates[0] = SamplerState.LinearClamp;
        _device.SamplerStates[1] = SamplerState.PointClamp;
        _device.DrawUserIndexedPrimitives(
            PrimitiveType.TriangleList,
            _corners,
            0,
            _count * 4,
            s_indices,
            0,
            _count * 2
        );
        _count = 0;
    }

    public void Dispose() => _effect.Dispose();

    private static short[] Indices()
    {
        // Two triangles share corners 1 and 2. For the second stamp, i = 7 gives 7 / 6 * 4 + 1 =
        // 5.
        ReadOnlySpan<int> corners = [0, 1, 2, 2, 1, 3];
        var indices = new short[MostStamps * 6];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (short)(i / 6 * 4 + corners[i % 6]);
        return indices;
    }

    /// <summary>
    /// The field order must match the byte offsets below: 12 for the position, then 8 for the
    /// corner, so the colour starts at 20.
    /// </summary>
    private readonly record struct Stamp(Vector3 Position, Vector2 Corner, Vector4 Colour) : IVertexType
    {
        private static readonly VertexDeclaration s_declaration = new(
            new VertexElement(0, VertexElementFormat.Vector3, VertexElementUsage.Position, 0),
            new VertexElement(12, VertexElementFormat.Vector2, VertexElementUsage.TextureCoordinate, 0),
            new VertexElement(20, VertexElementFormat.Vector4, VertexElementUsage.TextureCoordinate, 1)
        );

        VertexDeclaration IVertexType.VertexDeclaration => s_declaration;
    }
}
