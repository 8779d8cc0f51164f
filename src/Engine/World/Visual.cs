using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>Something that is seen where its node is. Each belongs to one node.</summary>
public abstract class Visual
{
    /// <summary>The box in the world that holds it as it was last followed.</summary>
    internal BoundingBox Box { get; private protected set; }

    /// <summary>In which drawing it was seen last, and behind which pixels.</summary>
    internal (long Drawing, Rectangle Pixels) Seen { get; set; }

    /// <summary>Takes over how the node is now. False when it looks as before.</summary>
    internal abstract bool Follow(Node node, WorldCamera camera);

    internal abstract void Draw(WorldPainter painter);
}
