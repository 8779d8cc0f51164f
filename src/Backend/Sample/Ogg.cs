using System.Buffers.Binary;

namespace Zorvishek.Backend.Sample;

/// <summary>Length, channels and rate of an Ogg Vorbis sound, read from its first and last page.</summary>
public static class Ogg
{
    public static (int Samples, int Channels, int Frequency) Describe(ReadOnlySpan<byte> file)
    {
        var head = file.IndexOf("\u0001vorbis"u8);
        var last = file.LastIndexOf("OggS"u8);
        if (head < 0 || last < 0)
            throw new InvalidDataException("This is no Ogg Vorbis sound.");

        const int channels = 11,
            frequency = 12,
            position = 6;
        return (
            (int)BinaryPrimitives.ReadInt64LittleEndian(file[(last + position)..]),
            file[head + channels],
            BinaryPrimitives.ReadInt32LittleEndian(file[(head + frequency)..])
        );
    }
}
