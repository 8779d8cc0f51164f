using System.Runtime.InteropServices;
using Zorvishek.Engine;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>A clip: how nodes move while it plays.</summary>
public sealed class PortableAnimation : IPortablePart
{
    public string? Name = "";

    /// <summary>Keys a second in the tool that made it.</summary>
    public float Framerate;

    /// <summary>It is only carried: a clip lasts until its last key.</summary>
    public float Duration;

    public Channel[] Channels = [];
    public string? BaseAsset = "";

    public Clip? BuiltAnimation { get; private set; }

    public int ChannelsCount => Channels.Length;

    public void Build()
    {
        RoomUtility.HardAssert(BuiltAnimation is null, "Animation is already builded!");
        BuiltAnimation = new Clip(Name ?? "", [.. Channels.Select(ToCurve).OfType<ClipCurve>()]);
    }

    public void Free() => (BuiltAnimation, Channels) = (null, []);

    public void Exchange(ModelBytes bytes)
    {
        bytes.Text(ref Name);
        bytes.Value(ref Framerate);
        bytes.Value(ref Duration);
        bytes.Parts(ref Channels, bytes.Count(ChannelsCount, smallestEntry: 6));
        if (bytes.Version > 7)
            bytes.Text(ref BaseAsset);
    }

    private ClipCurve? ToCurve(Channel channel)
    {
        if (Enum.TryParse<NodeNumber>(channel.Name, out var number) && Enum.IsDefined(number))
            return new(channel.Path ?? "", number, new() { Keys = Array.ConvertAll(channel.Keys, ToKey) });
        ProgramLog.Write(LogKind.Warning, $"The clip {Name} moves something we don't know: {channel.Name}");
        return null;
    }

    private static EffectCurveKey ToKey(Key key) =>
        new()
        {
            Time = key.Time,
            Value = key.Value,
            InTangent = key.InTangent,
            OutTangent = key.OutTangent,
            InWeight = key.InWeight,
            OutWeight = key.OutWeight,
            WeightedMode = (CurveWeightedMode)key.WeightedMode,
        };
}

/// <summary>One number of one node over time.</summary>
public sealed class Channel : IPortablePart
{
    /// <summary>From the node that the clip belongs to: names with slashes between; empty for that node itself.</summary>
    public string? Path = "";

    /// <summary>Which of the node's numbers moves.</summary>
    public string? Name = "";

    public Key[] Keys = [];

    public int KeysCount => Keys.Length;

    public void Exchange(ModelBytes bytes)
    {
        bytes.Text(ref Path);
        bytes.Text(ref Name);
        if (bytes.Version > 8)
            bytes.Values(ref Keys);
        else
            ReadPlainKeys(bytes);
    }

    private void ReadPlainKeys(ModelBytes bytes)
    {
        PlainKey[] plain = [];
        bytes.Values(ref plain);
        Keys = Array.ConvertAll(plain, key => new Key { Time = key.Time, Value = key.Value });
    }

    private readonly record struct PlainKey(float Time, float Value);
}

[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct Key
{
    public float Time;
    public float Value;
    public float InTangent;
    public float InWeight;
    public float OutTangent;
    public float OutWeight;

    /// <summary>Which of the two weights counts: 1 the first, 2 the second, 3 both.</summary>
    public byte WeightedMode;
}
