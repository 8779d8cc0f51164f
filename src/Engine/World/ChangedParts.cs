using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>Which parts of a picture have to be drawn anew, in the window's pixels.</summary>
internal sealed class ChangedParts
{
    /// <summary>Pixels more in one part that cost less than a part of its own.</summary>
    private const int WorthJoining = 64 * 64;

    private readonly List<Rectangle> _parts = [];
    private Rectangle _window;
    private bool _isAll = true;

    public IReadOnlyList<Rectangle> Parts => _parts;

    public Rectangle Bounds { get; private set; }

    public void Add(Rectangle part)
    {
        if (part.Width > 0 && part.Height > 0)
            _parts.Add(part);
    }

    public void AddAll() => _isAll = true;

    /// <summary>The whole picture went this way, and what was not in it before has to be drawn.</summary>
    public void Glide(Point way, Rectangle window)
    {
        for (var i = 0; i < _parts.Count; i++)
            _parts[i] = Moved(_parts[i], way);
        var (width, height) = (Math.Abs(way.X), Math.Abs(way.Y));
        Add(new(way.X > 0 ? window.Left : window.Right - width, window.Top, width, window.Height));
        Add(new(window.Left, way.Y > 0 ? window.Top : window.Bottom - height, window.Width, height));
    }

    public static Rectangle Moved(Rectangle part, Point way) => new(part.Location + way, part.Size);

    /// <summary>Joins what lies close together.</summary>
    public void Settle(Rectangle window)
    {
        if (_isAll || window != _window)
        {
            _parts.Clear();
            _parts.Add(window);
        }
        (_isAll, _window) = (false, window);

        for (var i = _parts.Count - 1; i >= 0; i--)
        {
            var part = _parts[i];
            part.Inflate(1, 1); // smooth edges
            _parts[i] = Rectangle.Intersect(part, window);
            if (_parts[i].IsEmpty)
                _parts.RemoveAt(i);
        }
        while (JoinOne()) { }

        Bounds = _parts.Count == 0 ? default : _parts.Aggregate(Rectangle.Union);
    }

    public void Clear()
    {
        _parts.Clear();
        Bounds = default;
    }

    private bool JoinOne()
    {
        for (var i = 0; i < _parts.Count; i++)
        for (var j = i + 1; j < _parts.Count; j++)
        {
            var joined = Rectangle.Union(_parts[i], _parts[j]);
            if (Area(joined) > Area(_parts[i]) + Area(_parts[j]) + WorthJoining)
                continue;
            _parts[i] = joined;
            _parts.RemoveAt(j);
            return true;
        }
        return false;
    }

    private static int Area(Rectangle part) => part.Width * part.Height;
}
