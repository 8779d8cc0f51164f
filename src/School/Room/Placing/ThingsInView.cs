using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// What the child sees of its things, as if they were made of cells. The eye looks along the cells' diagonal, down into the
/// corner where the walls meet: each cell covers six triangles of the picture, and what lies flat on its floor two.
/// </summary>
internal sealed class ThingsInView
{
    /// <summary>Of a thing: a hidden corner is no reason to put it far away.</summary>
    private const int Shares = 8;

    private const RoomBlockFlags Flat = RoomBlockFlags.Transparent | RoomBlockFlags.RequiresGround;
    private const RoomBlockFlags Unseen =
        RoomBlockFlags.Transparent | RoomBlockFlags.Floor | RoomBlockFlags.Unselectable;

    /// <summary>The picture's squares are cut in two. The floor's triangles come first.</summary>
    private static readonly Triangle[] s_cell =
    [
        new(0, 0, true),
        new(0, 0, false),
        new(-1, 0, true),
        new(0, -1, false),
        new(-1, -1, true),
        new(-1, -1, false),
    ];

    private readonly Dictionary<Triangle, (int Nearness, Sight Thing)> _seen = [];

    public ThingsInView(IEnumerable<IRoomObject> things)
    {
        foreach (var outline in things.Select(OutlineOf))
        {
            var thing = new Sight { Whole = outline.Count };
            foreach (var (triangle, nearness) in outline)
            {
                var isCovered = _seen.TryGetValue(triangle, out var other);
                if (isCovered)
                    (other.Nearness > nearness ? thing : other.Thing).Hidden++;
                if (!isCovered || other.Nearness <= nearness)
                    _seen[triangle] = (nearness, thing);
            }
        }
    }

    /// <summary>All that the thing covers where it is now, and how near to the eye.</summary>
    public static Dictionary<Triangle, int> OutlineOf(IRoomObject thing)
    {
        var outline = new Dictionary<Triangle, int>();
        foreach (var block in thing.GetInternalSpace().GetAllBlocks())
        {
            var isFlat = block.Flags.HasFlag(Flat);
            if (!isFlat && RoomUtility.Contains(block.Flags, Unseen))
                continue;
            var nearness = (block.X + block.Y + block.Z) * 2 + (isFlat ? 0 : 1); // a bed stands on the carpet
            foreach (var triangle in isFlat ? s_cell.AsSpan(0, 2) : s_cell)
            {
                var covered = triangle.Moved(block.X, block.Y, block.Z);
                outline[covered] = Math.Max(nearness, outline.GetValueOrDefault(covered, int.MinValue));
            }
        }
        return outline;
    }

    /// <summary>
    /// What can't be seen any more when a thing has moved so far: how many shares of the one that is hidden most, be it the
    /// thing itself or another, and how many triangles of others.
    /// </summary>
    public (int Worst, int All) Hidden(Dictionary<Triangle, int> outline, (int X, int Y, int Z) way)
    {
        var own = new Sight { Whole = outline.Count };
        var others = new Dictionary<Sight, int>();
        foreach (var (triangle, nearness) in outline)
        {
            if (!_seen.TryGetValue(triangle.Moved(way.X, way.Y, way.Z), out var other))
                continue;
            if (nearness + (way.X + way.Y + way.Z) * 2 < other.Nearness)
                own.Hidden++;
            else
                others[other.Thing] = others.GetValueOrDefault(other.Thing) + 1;
        }
        var worst = others.Select(other => other.Key.Share(other.Value)).Append(own.Share(0)).Max();
        return (worst, others.Values.Sum());
    }

    internal readonly record struct Triangle(int X, int Z, bool IsLeft)
    {
        /// <summary>One up is as far as one to the back on both sides.</summary>
        public Triangle Moved(int x, int y, int z) => this with { X = X + x - y, Z = Z + z - y };
    }

    private sealed class Sight
    {
        public int Whole { get; init; }
        public int Hidden { get; set; }

        public int Share(int more) => Whole == 0 ? 0 : (Hidden + more) * Shares / Whole;
    }
}
