using static System.Buffers.Binary.BinaryPrimitives;

namespace Zorvishek.Engine.Sound;

/// <summary>WAV files: whole numbers of 8 to 32 bits, or floating point.</summary>
internal static class Wave
{
    private const int Header = 12;
    private const int WholeNumbers = 1;
    private const int FloatingPoint = 3;
    private const int Extended = 0xFFFE;

    public static SoundForm ReadForm(ReadOnlySpan<byte> file)
    {
        var (format, data) = FindChunks(file);
        var (kind, bytes) = ReadKind(format);
        if (kind is not (WholeNumbers or FloatingPoint) || bytes is < 1 or > 4 || (kind == FloatingPoint && bytes != 4))
            throw new InvalidDataException($"A WAV sound of kind {kind} with {bytes} bytes a sample is not supported.");

        var channels = ReadUInt16LittleEndian(format[2..]);
        var frequency = ReadInt32LittleEndian(format[4..]);
        if (channels == 0 || frequency <= 0)
            throw new InvalidDataException("A WAV sound without channels or rate.");
        return new SoundForm(data.Length / bytes / channels, channels, frequency);
    }

    /// <param name="first">Where to begin, counted over all channels.</param>
    public static void Read(ReadOnlySpan<byte> file, int first, Span<short> samples)
    {
        var (format, data) = FindChunks(file);
        var (kind, bytes) = ReadKind(format);
        data = data[(first * bytes)..];
        for (var i = 0; i < samples.Length; i++)
        {
            var sample = data[(i * bytes)..];
            samples[i] =
                kind == FloatingPoint ? (short)(Math.Clamp(ReadSingleLittleEndian(sample), -1, 1) * short.MaxValue)
                : bytes == 1 ? (short)((sample[0] - 128) << 8)
                : ReadInt16LittleEndian(sample[(bytes - 2)..]); // of longer numbers, the upper half
        }
    }

    private static (int Kind, int BytesPerSample) ReadKind(ReadOnlySpan<byte> format)
    {
        int kind = ReadUInt16LittleEndian(format);
        if (kind == Extended)
            kind = ReadUInt16LittleEndian(format[24..]);
        return (kind, ReadUInt16LittleEndian(format[14..]) / 8);
    }

    private static Chunks FindChunks(ReadOnlySpan<byte> file)
    {
        var found = new Chunks();
        for (var rest = file[Header..]; rest.Length >= 8; )
        {
            var name = rest[..4];
            // recorders that were cut off leave a length beyond the end
            var length = (int)Math.Min(ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8);
            var content = rest.Slice(8, length);
            if (name.SequenceEqual("fmt "u8))
                found.Format = content;
            else if (name.SequenceEqual("data"u8))
                found.Data = content;
            rest = rest[Math.Min(rest.Length, 8 + length + length % 2)..];
        }
        return found.Format.Length >= 16 ? found : throw new InvalidDataException("A WAV sound without a format.");
    }

    private ref struct Chunks
    {
        public ReadOnlySpan<byte> Format;
        public ReadOnlySpan<byte> Data;

        public readonly void Deconstruct(out ReadOnlySpan<byte> format, out ReadOnlySpan<byte> data)
        {
            format = Format;
            data = Data;
        }
    }
}
