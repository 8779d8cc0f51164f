using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>Moves a node and those below it by clips. One plays at a time; while one takes over from another, both do.</summary>
public sealed class ClipPlayer(Node node)
{
    private readonly List<Clip> _clips = [];
    private readonly List<Playing> _playing = [];
    private readonly Dictionary<Clip, Movement[]> _movements = [];
    private readonly Dictionary<Node, Pose> _poses = [];

    /// <summary>In the order they were added.</summary>
    public IReadOnlyList<Clip> Clips => _clips;

    /// <summary>What <see cref="Play()"/> plays.</summary>
    public Clip? Default { get; set; }

    /// <summary>The one that plays, or is taking over.</summary>
    public Clip? Current => _playing is [.., var last] ? last.Clip : null;

    public void Add(Clip clip) => _clips.Add(clip);

    public void Play()
    {
        if (Default is not null)
            CrossFade(Default, 0);
    }

    /// <summary>Does nothing when there is no such clip.</summary>
    public void Play(string name)
    {
        if (_clips.Find(clip => clip.Name == name) is { } clip)
            CrossFade(clip, 0);
    }

    /// <summary>Lets the clip take over from what plays now.</summary>
    public void CrossFade(Clip clip, float seconds)
    {
        if (Current == clip)
            return; // it goes on: taking over from itself would look like a start
        if (!(seconds > 0))
            _playing.Clear();
        _playing.Add(new Playing(clip, seconds));
        Show();
    }

    /// <summary>Everything stays as it is now.</summary>
    public void Stop() => _playing.Clear();

    internal void Step(float seconds)
    {
        if (_playing.Count == 0)
            return;
        foreach (var playing in _playing)
            playing.Step(seconds);
        var whole = _playing.FindLastIndex(playing => playing.Weight >= 1);
        if (whole > 0)
            _playing.RemoveRange(0, whole);
        Show();
    }

    private void Show()
    {
        _poses.Clear();
        foreach (var playing in _playing)
        {
            foreach (var movement in MovementsOf(playing.Clip))
            {
                if (movement.Node.IsDestroyed)
                    continue;
                var pose = movement.At(playing.Time);
                _poses[movement.Node] = _poses.TryGetValue(movement.Node, out var before)
                    ? Pose.Between(before, pose, playing.Weight)
                    : pose;
            }
        }
        foreach (var (moved, pose) in _poses)
            pose.ApplyTo(moved);
    }

    private Movement[] MovementsOf(Clip clip)
    {
        if (_movements.TryGetValue(clip, out var known))
            return known;
        return _movements[clip] = [
            .. clip
                .Curves.GroupBy(curve => curve.Path)
                .Select(curves => (Node: node.Find(curves.Key), Curves: curves))
                .Where(found => found.Node is not null)
                .Select(found => new Movement(found.Node!, found.Curves)),
        ];
    }

    private sealed class Playing(Clip clip, float fadeSeconds)
    {
        private float _seconds;

        public Clip Clip => clip;
        public float Time => clip.Length > 0 ? _seconds % clip.Length : 0;
        public float Weight => fadeSeconds > 0 ? Math.Min(1, _seconds / fadeSeconds) : 1;

        public void Step(float seconds) => _seconds += seconds;
    }

    /// <summary>What a clip does to one node.</summary>
    private sealed class Movement
    {
        private readonly Pose _rest;
        private readonly EffectCurve?[] _curves = new EffectCurve?[10];

        public Movement(Node node, IEnumerable<ClipCurve> curves)
        {
            Node = node;
            _rest = Pose.Of(node);
            foreach (var curve in curves)
                _curves[(int)curve.Number] = curve.Curve;
        }

        public Node Node { get; }

        public Pose At(float time)
        {
            var (place, turn, size) = _rest;
            return new Pose(
                new(
                    Number(NodeNumber.PositionX, place.X),
                    Number(NodeNumber.PositionY, place.Y),
                    Number(NodeNumber.PositionZ, place.Z)
                ),
                new(
                    Number(NodeNumber.RotationX, turn.X),
                    Number(NodeNumber.RotationY, turn.Y),
                    Number(NodeNumber.RotationZ, turn.Z),
                    Number(NodeNumber.RotationW, turn.W)
                ),
                new(
                    Number(NodeNumber.ScaleX, size.X),
                    Number(NodeNumber.ScaleY, size.Y),
                    Number(NodeNumber.ScaleZ, size.Z)
                )
            );

            float Number(NodeNumber number, float rest) => _curves[(int)number]?.Evaluate(time) ?? rest;
        }
    }

    private readonly record struct Pose(Vector3 Place, Quaternion Turn, Vector3 Size)
    {
        public static Pose Of(Node node) => new(node.LocalPosition, node.LocalRotation, node.LocalScale);

        public static Pose Between(Pose from, Pose to, float share) =>
            new(
                Vector3.Lerp(from.Place, to.Place, share),
                Quaternion.Lerp(from.Turn, to.Turn, share), // the shorter way round
                Vector3.Lerp(from.Size, to.Size, share)
            );

        public void ApplyTo(Node node)
        {
            node.LocalPosition = Place;
            node.LocalRotation = Turn.LengthSquared() > 0 ? Quaternion.Normalize(Turn) : Quaternion.Identity;
            node.LocalScale = Size;
        }
    }
}
