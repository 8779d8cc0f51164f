using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Effects;

/// <summary>
/// Lets an effect paint on targets of our own, one or several at once, in many small steps: a stamp of a brush, a field,
/// a shadow. Such targets keep what was painted before only if they are made with
/// <see cref="RenderTargetUsage.PreserveContents"/>.
/// </summary>
public sealed class TargetPainter(GraphicsDevice device)
{
    private readonly VertexPositionTexture[] _corners = new VertexPositionTexture[4];

    public GraphicsDevice Device => device;

    private const string VertexShader = """
        attribute vec4 position;
        attribute vec2 corner;
        varying vec2 uv;
        void main() {
            uv = corner;
            gl_Position = position;
            turnForTarget();
        }
        """;

    private static readonly ShaderInput[] s_inputs =
    [
        new("position", VertexElementUsage.Position),
        new("corner", VertexElementUsage.TextureCoordinate),
    ];

    /// <summary>
    /// Makes an effect from a pixel shader. It finds its place in the painted area in <c>varying vec2 uv</c>, counted as in
    /// textures: from the upper left corner.
    /// </summary>
    public Effect MakeEffect(string pixelShader, ShaderValue[] values, string[] textures) =>
        GlslEffect.Create(device, VertexShader, "varying vec2 uv;\n" + pixelShader, s_inputs, [], values, textures);

    /// <summary>Makes the targets current while <paramref name="paint"/> runs, and then those that were before.</summary>
    public void On(RenderTargetBinding[] targets, Action paint)
    {
        var before = device.GetRenderTargets();
        device.SetRenderTargets(targets);
        try
        {
            paint();
        }
        finally
        {
            device.SetRenderTargets(before);
        }
    }

    /// <summary>Fills whole targets. One by one: clearing several at once has been seen to miss all but the first.</summary>
    public void Clear(RenderTargetBinding[] targets, Color colour)
    {
        foreach (var target in targets)
            On([target], () => device.Clear(colour));
        WidgetFrames.Redraw();
    }

    /// <summary>
    /// Runs the effect over an area of the current targets, in pixels from their lower left corner. The area may hang over
    /// the edges. Its pixels are written as the effect gives them, without blending, unless told otherwise.
    /// </summary>
    public void Paint(Effect effect, Area area, BlendState? blend = null)
    {
        var target = device.Viewport;
        var (left, right) = (area.Left / target.Width * 2 - 1, area.Right / target.Width * 2 - 1);
        var (bottom, top) = (area.Bottom / target.Height * 2 - 1, area.Top / target.Height * 2 - 1);
        _corners[0] = new(new Vector3(left, top, 0), new Vector2(0, 0));
        _corners[1] = new(new Vector3(right, top, 0), new Vector2(1, 0));
        _corners[2] = new(new Vector3(left, bottom, 0), new Vector2(0, 1));
        _corners[3] = new(new Vector3(right, bottom, 0), new Vector2(1, 1));

        device.BlendState = blend ?? BlendState.Opaque;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = RasterizerState.CullNone;
        effect.CurrentTechnique.Passes[0].Apply();
        device.DrawUserPrimitives(PrimitiveType.TriangleStrip, _corners, 0, 2);
        WidgetFrames.Redraw(); // whoever shows the target need not say so
    }
}
