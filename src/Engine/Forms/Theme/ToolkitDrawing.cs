using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Zorvishek.Engine.Forms;

/// <summary>The parts of the toolkit's drawing that it keeps to itself and our pictures and texts need.</summary>
internal static class ToolkitDrawing
{
    /// <summary>The batch that all widgets are drawn with, set to smooth sampling.</summary>
    public static SpriteBatch SmoothBatch(this RenderContext context)
    {
        SetTextureFiltering(context, TextureFiltering.Linear);
        return Renderer(context);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Method)]
    private static extern void SetTextureFiltering(RenderContext context, TextureFiltering value);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_renderer")]
    private static extern ref SpriteBatch Renderer(RenderContext context);
}
