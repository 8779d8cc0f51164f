using Microsoft.Xna.Framework;
using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

/// <summary>A place or a size inside a game's record. Screens and editor fields follow it as it moves.</summary>
[StoredAs("MiniGames.MovingObjects.Vector2store")]
public class Vector2store
{
    protected float _x;
    protected float _y;

    public Vector2store() { }

    public Vector2store(Vector2 value)
        : this(value.X, value.Y) { }

    public Vector2store(float x, float y)
    {
        X = x;
        Y = y;
    }

    /// <summary>One listener. Told after each of the two values that changed.</summary>
    public Action<Vector2>? OnValueChanged { get; set; }

    public virtual float X
    {
        get => _x;
        set => Set(ref _x, value);
    }

    public virtual float Y
    {
        get => _y;
        set => Set(ref _y, value);
    }

    public static implicit operator Vector2(Vector2store pair) => new(pair.X, pair.Y);

    public static implicit operator Vector3(Vector2store pair) => new(pair.X, pair.Y, 0);

    /// <exception cref="OverflowException">Too large for whole numbers.</exception>
    public static implicit operator Point(Vector2store pair) =>
        new(checked((int)MathF.Round(pair.X)), checked((int)MathF.Round(pair.Y)));

    public static implicit operator Vector2store(Vector2 value) => new(value);

    public static implicit operator Vector2store(Vector3 value) => new(value.X, value.Y);

    public static implicit operator Vector2store(Point value) => new(value.X, value.Y);

    protected void Set(ref float stored, float value)
    {
        if (stored == value)
            return;

        stored = value;
        OnValueChanged?.Invoke(this);
    }
}

/// <summary>Takes absolute values and keeps them relative to another pair, the root. Only while staff edit.</summary>
public sealed class Vector2storeRoot(Vector2 value) : Vector2store(value)
{
    private Vector2store _rootPlace = new();

    public override float X
    {
        get => _x;
        set => Set(ref _x, value - _rootPlace.X);
    }

    public override float Y
    {
        get => _y;
        set => Set(ref _y, value - _rootPlace.Y);
    }

    public void SetRoot(Vector2store root) => _rootPlace = root;
}

public static class Vector2storeUtils
{
    /// <summary>Plain, without the listener.</summary>
    public static Vector2store CloneVector2Store(this Vector2store pair) => new(pair.X, pair.Y);

    public static List<Vector2store> CloneVector2StoreList(this IEnumerable<Vector2store> pairs) =>
        [.. pairs.Select(CloneVector2Store)];

    public static List<Vector2> ToVector2List(this IEnumerable<Vector2store> pairs) =>
        [.. pairs.Select(p => (Vector2)p)];

    public static List<Vector2store> ToStoreList(this IEnumerable<Vector2> values) =>
        [.. values.Select(v => new Vector2store(v))];
}
