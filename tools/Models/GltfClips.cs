/*
 * Turns the animations of a glTF file into the model's clips and notes which node each belongs to.
 * The constructor finds the owner of a clip and converts it at once; Animations and Of then read
 * the finished list. Each glTF channel is read into poses by Keys, rotations are smoothed by
 * Together, and Split makes one channel for each number of a pose. x is mirrored on the way, as it
 * is for the model's nodes.
 */
using SharpGLTF.Schema2;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;
using Channel = Zorvishek.School.Portable.Channel;
using Node = SharpGLTF.Schema2.Node;

namespace Zorvishek.Models;

/// <summary>
/// The clips of a glTF file. One called "dog|idle" is the clip "idle" of the node "dog", and moves it and what is below
/// it; one without a node's name belongs to the root of what it moves.
/// </summary>
internal sealed class GltfClips
{
    /// <summary>
    /// A clip's place in this list is its ID. Owner is an index into the node list given to the
    /// constructor, so both lists have to keep their order.
    /// </summary>
    private readonly List<(int Owner, PortableAnimation Clip)> _clips = [];

    public GltfClips(ModelRoot file, List<Node> nodes)
    {
        // A clip without channels is left out: it moves nothing, and the search for its root below
        // needs the first channel.
        foreach (var clip in file.LogicalAnimations.Where(clip => clip.Channels.Count > 0))
        {
            // "dog|idle" gives ("dog", "idle"), and parts after a second bar are dropped. "idle"
            // gives no owner and keeps its name, and a clip without a name keeps null.
            var (owner, name) = clip.Name?.Split('|') is [var node, var title, ..] ? (node, title) : (null, clip.Name);
            // If no node bears the owner's name, the topmost ancestor of the first channel's
            // target takes the clip. Of several nodes with that name, the first in the list wins.
            var root = nodes.Find(node => node.Name == owner) ?? Ancestors(clip.Channels[0].TargetNode).Last();
            _clips.Add((nodes.IndexOf(root), ToClip(clip, root, name)));
        }
    }

    public PortableAnimation[] Animations => [.. _clips.Select(clip => clip.Clip)];

    /// <summary>
    /// The IDs are indices into Animations. With owners 0, 3, 0, node 0 gets [0, 2] and node 1 an
    /// empty array.
    /// </summary>
    public int[] Of(int node) => [.. Enumerable.Range(0, _clips.Count).Where(id => _clips[id].Owner == node)];

    /// <summary>
    /// Name is the short title, while BaseAsset keeps the full one with the node's name in it.
    /// </summary>
    private static PortableAnimation ToClip(Animation clip, Node owner, string? name) =>
        new()
        {
            Name = name,
            Framerate = 24,
            Duration = clip.Duration,
            Channels =
            [
                .. clip.Channels.SelectMany(channel => ToChannels(channel, PathFrom(owner, channel.TargetNode))),
            ],
            BaseAsset = clip.Name,
        };

    private static string PathFrom(Node owner, Node target)
    {
        // The way goes upwards, from the target to just below the owner, and is reversed for the
        // path: for "paw" below "leg" below "dog" it becomes "leg/paw". A target that is the owner
        // itself gives an empty path.
        var way = Ancestors(target).TakeWhile(node => node != owner).ToList();
        // If the owner is not met, the way runs up to the top, whose parent is null and not the
        // owner. Going on would give a path that starts at the wrong node.
        if (way.Count > 0 && way[^1].VisualParent != owner)
            throw new InvalidDataException($"A clip of {owner.Name} moves {target.Name}, which is not below it.");
        return string.Join('/', Enumerable.Reverse(way).Select(node => node.Name));
    }

    /// <summary>
    /// The node itself comes first and its topmost ancestor last; PathFrom and the constructor rely
    /// on both.
    /// </summary>
    private static IEnumerable<Node> Ancestors(Node? node)
    {
        for (; node is not null; node = node.VisualParent)
            yield return node;
    }

    /// <summary>
    /// Mirroring x changes the sign of x in a place and of y and z in a turn, while sizes stay as
    /// they are. Tangents pass through the same functions as values, so both are mirrored alike.
    /// Other properties yield no channels.
    /// </summary>
    private static IEnumerable<Channel> ToChannels(AnimationChannel channel, string path) =>
        channel.TargetNodePath switch
        {
            PropertyPath.translation => Split(
                path,
                NodeNumber.PositionX,
                Keys(channel.GetTranslationSampler(), place => [-place.X, place.Y, place.Z])
            ),
            PropertyPath.rotation => Split(
                path,
                NodeNumber.RotationX,
                Together(Keys(channel.GetRotationSampler(), turn => [turn.X, -turn.Y, -turn.Z, turn.W]))
            ),
            PropertyPath.scale => Split(
                path,
                NodeNumber.ScaleX,
                Keys(channel.GetScaleSampler(), size => [size.X, size.Y, size.Z])
            ),
            _ => [],
        };

    /// <summary>
    /// In and Out are null where the file gives no tangents; ToKey then works out slopes from the
    /// neighbouring keys.
    /// </summary>
    private sealed record Pose(float Time, float[] Values, float[]? In = null, float[]? Out = null);

    private static List<Pose> Keys<T>(IAnimationSampler<T> sampler, Func<T, float[]> values)
    {
        if (sampler.InterpolationMode == AnimationInterpolationMode.CUBICSPLINE)
            return
            [
                .. sampler
                    .GetCubicKeys()
                    .Select(key => new Pose(
                        key.Key,
                        values(key.Value.Value),
                        values(key.Value.TangentIn),
                        values(key.Value.TangentOut)
                    )),
            ];

        var keys = sampler.GetLinearKeys().Select(key => new Pose(key.Key, values(key.Value))).ToList();
        if (sampler.InterpolationMode == AnimationInterpolationMode.STEP)
        {
            // Infinite tangents mark a value that waits and then jumps. ToKey passes them on as
            // they are, where null would give a sloping line.
            float[] wait = [.. keys[0].Values.Select(_ => float.PositiveInfinity)];
            return keys.ConvertAll(key => key with { In = wait, Out = wait });
        }
        return keys;
    }

    /// <summary>A turn and its opposite look the same, yet number by number the way between them is a wild one.</summary>
    private static List<Pose> Together(List<Pose> turns)
    {
        // Each turn is compared with the one before it as already corrected, so a change of sign
        // carries on down the list.
        for (var i = 1; i < turns.Count; i++)
        {
            var (before, now) = (turns[i - 1].Values, turns[i].Values);
            // A negative dot product means the two lie on opposite sides: (0, 0, 0, 1) followed by
            // (0, 0, 0, -1) gives -1, and the second becomes (0, 0, 0, 1). The tangents change
            // sign with the value they belong to.
            if (before.Zip(now, (a, b) => a * b).Sum() < 0)
                turns[i] = new Pose(turns[i].Time, Opposite(now)!, Opposite(turns[i].In), Opposite(turns[i].Out));
        }
        return turns;

        static float[]? Opposite(float[]? values) => values is null ? null : Array.ConvertAll(values, value => -value);
    }

    /// <summary>
    /// The first pose tells how many numbers there are, so at least one is needed. The names come
    /// from counting up from first, so the members of NodeNumber for one property must follow each
    /// other in the order of the values.
    /// </summary>
    private static IEnumerable<Channel> Split(string path, NodeNumber first, List<Pose> poses)
    {
        for (var i = 0; i < poses[0].Values.Length; i++)
            yield return new Channel
            {
                Path = path,
                Name = (first + i).ToString(),
                Keys = [.. poses.Select((pose, at) => ToKey(poses, at, i))],
            };
    }

    /// <summary>Straight lines between keys: tangents of 0 would make each movement falter at every key.</summary>
    private static Key ToKey(List<Pose> poses, int at, int number)
    {
        var pose = poses[at];
        return new Key
        {
            Time = pose.Time,
            Value = pose.Values[number],
            InTangent = pose.In?[number] ?? Slope(at - 1, at),
            OutTangent = pose.Out?[number] ?? Slope(at, at + 1),
        };

        // From 1 at 0 s to 3 at 0.5 s the slope is 2 / 0.5 = 4, both out of the first key and into
        // the second, which makes the line straight. Before the first key and after the last it is
        // 0.
        float Slope(int from, int to) =>
            from < 0 || to >= poses.Count
                ? 0
                : (poses[to].Values[number] - poses[from].Values[number]) / (poses[to].Time - poses[from].Time);
    }
}
