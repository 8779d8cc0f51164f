using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>
/// A thing in the world, or a joint of one: a place, a turn and a size within its parent, and what is seen there. Matrices
/// are for row vectors: a child's comes first, its parent's after it.
/// </summary>
public class Node(string name = "")
{
    private readonly List<Node> _children = [];
    private Matrix _localToWorld;
    private bool _matrixIsOld = true;

    public string Name { get; } = name;
    public Node? Parent { get; private set; }
    public IReadOnlyList<Node> Children => _children;

    /// <summary>Once destroyed it never comes back, and whoever still holds it can see that.</summary>
    public bool IsDestroyed { get; private set; }

    public Vector3 LocalPosition
    {
        get;
        set => Move(ref field, value);
    }

    public Quaternion LocalRotation
    {
        get;
        set => Move(ref field, value);
    } = Quaternion.Identity;

    public Vector3 LocalScale
    {
        get;
        set => Move(ref field, value);
    } = Vector3.One;

    /// <summary>An inactive node is not there, nor what is below it.</summary>
    public bool Active
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Redraw();
        }
    } = true;

    public MeshRenderer? Renderer
    {
        get;
        set
        {
            field = value;
            Redraw();
        }
    }

    public ClipPlayer? Animation { get; set; }

    public List<ParticleSystem> Effects { get; } = [];

    public Matrix LocalToWorld
    {
        get
        {
            if (!_matrixIsOld)
                return _localToWorld;

            _matrixIsOld = false;
            _localToWorld =
                Matrix.CreateScale(LocalScale)
                * Matrix.CreateFromQuaternion(LocalRotation)
                * Matrix.CreateTranslation(LocalPosition);
            return _localToWorld = Parent is null ? _localToWorld : _localToWorld * Parent.LocalToWorld;
        }
    }

    public T Add<T>(T child)
        where T : Node
    {
        if (child.IsDestroyed)
            throw new InvalidOperationException($"{child.Name} has been destroyed.");
        child.Parent?._children.Remove(child);
        child.Parent = this;
        _children.Add(child);
        child.ForgetMatrix();
        Redraw();
        return child;
    }

    /// <summary>Takes it out of the world with all that is below it. Meshes and materials belong to who made them.</summary>
    public void Destroy()
    {
        Redraw();
        Parent?._children.Remove(this);
        Parent = null;
        foreach (var node in Tree())
        {
            node.IsDestroyed = true;
            (node.Renderer as IDisposable)?.Dispose();
            foreach (var effect in node.Effects)
                effect.Dispose();
        }
    }

    /// <summary>By names with slashes between; an empty path is the node itself.</summary>
    public Node? Find(string path)
    {
        var found = this;
        foreach (var name in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
            found = found?._children.Find(child => child.Name == name);
        return found;
    }

    /// <summary>The node and all that is below it, parents first.</summary>
    public IReadOnlyList<Node> Tree(bool onlyActive = false)
    {
        var tree = new List<Node>();
        Collect(tree, onlyActive);
        return tree;
    }

    internal void Collect(List<Node> tree, bool onlyActive)
    {
        if (onlyActive && !Active)
            return;
        tree.Add(this);
        foreach (var child in _children)
            child.Collect(tree, onlyActive);
    }

    /// <summary>Something here looks otherwise now.</summary>
    internal virtual void Redraw() => Parent?.Redraw();

    private void Move<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        ForgetMatrix();
        Redraw();
    }

    private void ForgetMatrix()
    {
        if (_matrixIsOld)
            return; // then all below have forgotten theirs, too
        _matrixIsOld = true;
        foreach (var child in _children)
            child.ForgetMatrix();
    }
}
