using Microsoft.Xna.Framework;

namespace Zorvishek.School.Portable;

/// <summary>A run of a batch: what one thing, or a part of it, has in there. Who adds it keeps it to move and remove it.</summary>
public sealed class RenderObj
{
    public int Index { get; internal set; }

    /// <summary>Back from the world to where the vertices were given.</summary>
    public Matrix InverseTransform { get; internal set; }
    public Matrix LocalTransform { get; internal set; }
    public int VertexOffset { get; internal set; }
    public int VertexCount { get; internal set; }
    public int IndexOffset { get; internal set; }
    public int IndexCount { get; internal set; }

    /// <summary>None before it was added and once it is removed.</summary>
    public RenderBatch? Batch { get; internal set; }

    internal BoundingBox Box { get; set; }
}
