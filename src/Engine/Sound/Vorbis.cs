using NVorbis;
using static System.Buffers.Binary.BinaryPrimitives;

namespace Zorvishek.Engine.Sound;

/// <summary>OGG Vorbis files.</summary>
internal static class Vorbis
{
    private const int MostChannels = 8;
    private const int FirstPage = 100;

    /// <summary>Other kinds of sounds come in OGG files, too: phones record such.</summary>
    public static bool IsVorbis(ReadOnlySpan<byte> file) =>
        file.StartsWith("OggS"u8) && file[..Math.Min(file.Length, FirstPage)].IndexOf("\u0001vorbis"u8) > 0;

    /// <summary>
    /// Reads only the first and the last page: the decoder needs milliseconds to open a file, and a program has
    /// hundreds of them.
    /// </summary>
    public static SoundForm ReadForm(ReadOnlySpan<byte> file)
    {
        const int pageHeader = 27;
        var firstPacket = pageHeader + file[pageHeader - 1];
        if (!file.StartsWith("OggS"u8) || file[pageHeader] < 30 || !file[firstPacket..].StartsWith("\u0001vorbis"u8))
            throw new InvalidDataException("Not a Vorbis sound.");

        var channels = file[firstPacket + 11];
        var frequency = ReadInt32LittleEndian(file[(firstPacket + 12)..]);
        var samples = ReadLastPosition(file);
        if (channels is 0 or > MostChannels || frequency <= 0 || samples is < 0 or > int.MaxValue)
            throw new InvalidDataException("A Vorbis sound without channels, rate or length.");
        var (shortBlock, longBlock) = (file[firstPacket + 28] & 15, file[firstPacket + 28] >> 4);
        if (shortBlock < 6 || shortBlock > longBlock || longBlock > 13)
            throw new InvalidDataException("A Vorbis sound with blocks of no usual size.");
        return new SoundForm((int)samples, channels, frequency);
    }

    /// <summary>Fills the samples with as much as is left.</summary>
    public static void Read(StreamDecoder decoder, Span<short> samples)
    {
        var buffer = new float[4096 * decoder.Channels];
        while (!samples.IsEmpty)
        {
            var read = decoder.Read(buffer, 0, Math.Min(buffer.Length, samples.Length));
            if (read == 0)
                return;
            for (var i = 0; i < read; i++)
                samples[i] = (short)(Math.Clamp(buffer[i], -1, 1) * short.MaxValue);
            samples = samples[read..];
        }
    }

    /// <summary>Each page tells how many samples are complete at its end, or -1 when none ends in it.</summary>
    private static long ReadLastPosition(ReadOnlySpan<byte> file)
    {
        while (true)
        {
            var page = file.LastIndexOf("OggS"u8);
            var position = ReadInt64LittleEndian(file[(page + 6)..]);
            if (position >= 0 || page == 0)
                return position;
            file = file[..page];
        }
    }
}
