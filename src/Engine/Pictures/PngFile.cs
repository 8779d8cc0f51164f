using System.Buffers.Binary;

namespace Zorvishek.Engine.Pictures;

/// <summary>The decoder leaves out what is missing of a PNG and says nothing, so its parts are followed here.</summary>
internal static class PngFile
{
    private const int Frame = 12; // the length, name and check of a part

    private static ReadOnlySpan<byte> Start => [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];

    /// <summary>It begins as a PNG, but its parts don't lead to its end.</summary>
    public static bool IsBroken(ReadOnlySpan<byte> file)
    {
        if (!file.StartsWith(Start))
            return false;

        for (var rest = file[Start.Length..]; rest.Length >= Frame; )
        {
            if (rest[4..].StartsWith("IEND"u8))
                return false;
            var length = BinaryPrimitives.ReadUInt32BigEndian(rest);
            if (length > rest.Length - Frame)
                return true;
            rest = rest[((int)length + Frame)..];
        }
        return true;
    }
}
