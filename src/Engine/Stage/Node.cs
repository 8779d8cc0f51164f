using System.Numerics;
using Zorvishek.Engine.Frames;
using Vector2 = Microsoft.Xna.Framework.Vector2;

namespace Zorvishek.Engine.Stage;

/// <summary>
/// One thing on a <see cref="Stage"/>, with the things that move along with it. Units are those of the stage: y
/// points up, and a child's place counts from its parent's pivot. Children are drawn in their order, over their parent.
/// </summary>
public partial class Node
{
    private readonly List<Node> _children = [];
    private bool _started;

    /// <summary>For tests and for <see cref="Find{T}"/>.</summary>
    public string Name { get; set; } = "";

    public Node? Parent { get; private set; }

    public virtual Stage? Stage => Parent?.Stage;

    public IReadOnlyList<Node> Children
    {
        get => _children;
        init
        {
            foreach (var child in value)
                Add(child);
        }
    }

    /// <summary>Where the pivot lies, counted from the parent's pivot.</summary>
    public Vector2 Place
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    public Vector2 Scale
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = Vector2.One;

    /// <summary>Degrees, anticlockwise.</summary>
    public float Rotation
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    public Vector2 Size
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            LayoutChanged();
        }
    }

    /// <summary>The point that <see cref="Place"/> places and that scaling and turning leave where it is: (0, 0) is the
    /// lower left corner, (1, 1) the upper right one.</summary>
    public Vector2 Pivot
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = new(0.5f, 0.5f);

    /// <summary>Multiplies into all that is below.</summary>
    public float Opacity
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 1;

    /// <summary>Moves only what is seen, not its <see cref="Place"/>: for things that sway or bob where they stand.</summary>
    public Vector2 Nudge
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    /// <summary>Multiplies the size that is seen, not its <see cref="Scale"/>: for things that pop up or are pressed.</summary>
    public float Swell
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 1;

    /// <summary>Its own switch. What is switched off is not drawn, hit, stepped or laid out, nor is anything below it.</summary>
    public bool Active
    {
        get;
        set
        {
            field = value;
            LayoutChanged();
        }
    } = true;

    public bool IsActiveInTree => Active && (Parent?.IsActiveInTree ?? Stage is not null);

    /// <summary>Whether what is below shows only inside this rectangle. Works for upright rectangles.</summary>
    public bool Clips
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    public bool IsDestroyed { get; private set; }

    /// <summary>The rectangle in its own units, counted from the pivot.</summary>
    public Area Area => new(-Pivot.X * Size.X, -Pivot.Y * Size.Y, Size.X, Size.Y);

    /// <summary>Where the pivot lies on the stage, whatever its parents are scaled to.</summary>
    public Vector2 WorldPlace
    {
        get => Parent?.ToWorld(Place) ?? Place;
        set => Place = Parent?.ToLocal(value) ?? value;
    }

    /// <summary>Where it stands among its parent's children; the last is drawn over the others.</summary>
    public int Order
    {
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is not { } parent)
                return;
            parent._children.Remove(this);
            parent._children.Insert(Math.Clamp(value, 0, parent._children.Count), this);
            parent.LayoutChanged();
        }
    }

    public void ToFront() => Order = int.MaxValue;

    public void ToBack() => Order = 0;

    /// <summary>Puts a node here as the last child, wherever it was before. Its place, scale and turn now count from here.</summary>
    public T Add<T>(T child)
        where T : Node
    {
        ObjectDisposedException.ThrowIf(IsDestroyed, this);
        ObjectDisposedException.ThrowIf(child.IsDestroyed, child);
        for (var above = this; above is not null; above = above.Parent)
        {
            if (above == child)
                throw new ArgumentException("A node cannot stand below itself.", nameof(child));
        }

        child.Remove();
        child.Parent = this;
        _children.Add(child);
        LayoutChanged();
        return child;
    }

    /// <summary>Puts a node here without anyone seeing it move: its place, scale and turn on the stage stay.</summary>
    public T AddInPlace<T>(T child)
        where T : Node
    {
        var (place, scale, rotation) = (child.WorldPlace, child.WorldScale, child.WorldRotation);
        Add(child);
        child.WorldPlace = place;
        child.Scale = scale / WorldScale;
        child.Rotation = rotation - WorldRotation;
        return child;
    }

    /// <summary>Takes it off the stage; it can be put back.</summary>
    public void Remove()
    {
        if (Parent is not { } parent)
            return;
        parent._children.Remove(this);
        parent.LayoutChanged();
        Parent = null;
    }

    /// <summary>Takes it off the stage for good, with all that is below. Who still holds it can ask
    /// <see cref="IsDestroyed"/>.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;

        Remove();
        IsDestroyed = true;
        EndMotions();
        OnDestroyed();
        DestroyChildren();
    }

    public void DestroyChildren()
    {
        while (_children.Count > 0)
            _children[^1].Destroy();
    }

    /// <summary>The first node of this name below, switched off or not.</summary>
    public T Find<T>(string name)
        where T : Node =>
        All<T>().FirstOrDefault(node => node.Name == name)
        ?? throw new ArgumentException($"There is no {typeof(T).Name} \"{name}\" below \"{Name}\".", nameof(name));

    /// <summary>All nodes of a kind below, switched off or not, in the order of drawing.</summary>
    public IEnumerable<T> All<T>()
        where T : Node
    {
        foreach (var child in _children)
        {
            if (child is T found)
                yield return found;
            foreach (var below in child.All<T>())
                yield return below;
        }
    }

    /// <summary>A point in this node's units to the stage's.</summary>
    public Vector2 ToWorld(Vector2 local) => World.Apply(local);

    public Vector2 ToLocal(Vector2 world) => World.Inverse().Apply(world);

    /// <summary>Before the first frame that it is on the stage and active.</summary>
    protected virtual void OnStarted() { }

    protected virtual void OnFrame(float seconds) { }

    /// <summary>Every <see cref="FrameTimes.FixedStep"/> seconds.</summary>
    protected virtual void OnPhysicsStep() { }

    protected virtual void OnDestroyed() { }

    /// <summary>Draws the node itself, without its children.</summary>
    protected virtual void Draw(StagePainter painter) { }

    /// <summary>To be called when it looks different, so that a frame is drawn.</summary>
    protected void Changed() => Stage?.Redraw();

    /// <summary>To be called when it looks different only in a part of it, given in its own units. It must stand upright.</summary>
    protected void Changed(Area part) =>
        Stage?.Redraw(ToWorld(new(part.Left, part.Bottom)), ToWorld(new(part.Right, part.Top)));

    private protected Matrix3x2 Local => Affine.Of(Place + Nudge, Scale * Swell, Rotation);

    private Matrix3x2 World => Parent is { } parent ? Local * parent.World : Local;

    private Vector2 WorldScale => Parent is { } parent ? Scale * parent.WorldScale : Scale;

    private float WorldRotation => Rotation + (Parent?.WorldRotation ?? 0);

    /// <summary>Widens a span of the stage to hold this node and all below it.</summary>
    internal void Span(ref Vector2 from, ref Vector2 to)
    {
        if (!Active)
            return;

        var (area, world) = (Area, World);
        ReadOnlySpan<Vector2> corners =
        [
            new(area.Left, area.Bottom),
            new(area.Left, area.Top),
            new(area.Right, area.Bottom),
            new(area.Right, area.Top),
        ];
        foreach (var corner in corners)
        {
            var place = world.Apply(corner);
            (from, to) = (Vector2.Min(from, place), Vector2.Max(to, place));
        }
        foreach (var child in _children)
            child.Span(ref from, ref to);
    }

    internal void CollectActive(List<Node> nodes)
    {
        if (!Active)
            return;
        nodes.Add(this);
        foreach (var child in _children)
            child.CollectActive(nodes);
    }

    internal void StepFrame(float seconds)
    {
        if (!_started)
        {
            _started = true;
            OnStarted();
        }
        StepMotions(seconds);
        OnFrame(seconds);
    }

    internal void StepPhysics()
    {
        if (_started)
            OnPhysicsStep();
    }

    internal void DrawTree(StagePainter painter)
    {
        if (!Active || Opacity <= 0)
            return;

        var kept = painter.Enter(Local, Opacity, Clips ? Area : null);
        Draw(painter);
        foreach (var child in _children)
            child.DrawTree(painter);
        painter.Leave(kept);
    }
}
