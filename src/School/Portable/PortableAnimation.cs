using System.Runtime.InteropServices;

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

    public int ChannelsCount => Channels.Length;

    public void Exchange(ModelBytes bytes)
    {
        bytes.Text(ref Name);
        bytes.Value(ref Framerate);
        bytes.Value(ref Duration);
        bytes.Parts(ref Channels, bytes.Count(ChannelsCount, smallestEntry: 6));
        if (bytes.Version > 7)
            bytes.Text(ref BaseAsset);
    }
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
