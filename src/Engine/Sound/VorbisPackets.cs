using System.Numerics;
using NVorbis;
using static System.Buffers.Binary.BinaryPrimitives;
using GetPacketGranuleCount = NVorbis.Contracts.GetPacketGranuleCount;
using IPacket = NVorbis.Contracts.IPacket;
using IPacketProvider = NVorbis.Contracts.IPacketProvider;

namespace Zorvishek.Engine.Sound;

/// <summary>
/// Hands an OGG file to the decoder, packet by packet. The decoder believes what it reads: a few bytes can have it make
/// tables of a gigabyte, or look for ever for an end that does not fit. So it gets only tables of a usual size, and neither
/// positions nor comments.
/// </summary>
internal sealed class VorbisPackets(byte[] file) : IPacketProvider
{
    private const int PageHeader = 27;

    /// <summary>Ten times those of any sound that an encoder makes.</summary>
    private const int MostTableValues = 1_000_000;

    private static readonly byte[] s_noComments = [.. "\u0003vorbis"u8, .. new byte[8], 1];

    private readonly IEnumerator<byte[]> _packets = Read(file).Select(Check).GetEnumerator();
    private IPacket? _next;

    public bool CanSeek => false;
    public int StreamSerial => 0;

    public IPacket? PeekNextPacket() => _next ??= _packets.MoveNext() ? new Packet(_packets.Current) : null;

    public IPacket? GetNextPacket()
    {
        var packet = PeekNextPacket();
        _next = null;
        return packet;
    }

    public long SeekTo(long position, int preRoll, GetPacketGranuleCount lengthOf) => throw new NotSupportedException();

    public long GetGranuleCount() => throw new NotSupportedException();

    /// <summary>Of the first stream, should the file hold several.</summary>
    private static IEnumerable<byte[]> Read(byte[] file)
    {
        var stream = StreamOf(file, page: 0);
        var packet = new MemoryStream();
        for (var page = 0; page >= 0; page = NextPage(file, page))
        {
            var pieces = new ArraySegment<byte>(file, page + PageHeader, file[page + PageHeader - 1]);
            var isOther = StreamOf(file, page) != stream;
            page += PageHeader + pieces.Count;
            foreach (var length in pieces)
            {
                if (!isOther)
                    packet.Write(file, page, length);
                page += length;
                if (isOther || length == byte.MaxValue)
                    continue; // the packet goes on
                yield return packet.ToArray();
                packet.SetLength(0);
            }
        }
    }

    private static int StreamOf(byte[] file, int page) => ReadInt32LittleEndian(file.AsSpan(page + 14));

    private static int NextPage(byte[] file, int from)
    {
        var next = file.AsSpan(from).IndexOf("OggS"u8);
        return next < 0 ? -1 : from + next;
    }

    private static byte[] Check(byte[] packet, int number)
    {
        if (number == 1)
            return s_noComments;
        if (number == 2)
            CheckTables(packet);
        return packet;
    }

    private static void CheckTables(byte[] packet)
    {
        var bits = new Bits(packet, start: 7);
        long left = MostTableValues;
        for (var tables = bits.Read(8) + 1; tables > 0; tables--)
        {
            bits.Skip(24);
            var (width, length) = (bits.Read(16), bits.Read(24));
            left -= (long)width * length;
            if (width == 0 || left < 0)
                throw new InvalidDataException("Its tables are of no usual size.");
            SkipCodes(ref bits, length);
            SkipValues(ref bits, width, length);
        }
    }

    private static void SkipCodes(ref Bits bits, int length)
    {
        if (bits.Read(1) == 1)
        {
            bits.Skip(5);
            while (length > 0)
                length -= bits.Read(BitOperations.Log2((uint)length) + 1);
        }
        else if (bits.Read(1) == 0)
        {
            bits.Skip(5L * length);
        }
        else
        {
            for (var i = 0; i < length; i++)
                bits.Skip(bits.Read(1) * 5);
        }
    }

    private static void SkipValues(ref Bits bits, int width, int length)
    {
        var kind = bits.Read(4);
        if (kind == 0)
            return;
        bits.Skip(64);
        var size = bits.Read(4) + 1;
        bits.Skip(1 + (long)size * (kind == 1 ? Root(length, width) : width * length));
    }

    /// <summary>The largest number whose power is no more than the value.</summary>
    private static int Root(int value, int power)
    {
        var root = (int)Math.Pow(value, 1.0 / power);
        while (Math.Pow(root + 1, power) <= value)
            root++;
        while (Math.Pow(root, power) > value)
            root--;
        return root;
    }

    /// <summary>Beyond the packet's end it throws, where the decoder would read noughts.</summary>
    private ref struct Bits(ReadOnlySpan<byte> bytes, int start)
    {
        private readonly ReadOnlySpan<byte> _bytes = bytes;
        private long _place = start * 8L;

        public int Read(int count)
        {
            var value = 0;
            for (var i = 0; i < count; i++, _place++)
                value |= ((_bytes[(int)(_place / 8)] >> (int)(_place % 8)) & 1) << i;
            return value;
        }

        public void Skip(long count) => _place += count;
    }

    private sealed class Packet(byte[] bytes) : DataPacket
    {
        private int _read;

        protected override int TotalBits => bytes.Length * 8;

        public override void Reset()
        {
            base.Reset();
            _read = 0;
        }

        protected override int ReadNextByte() => _read < bytes.Length ? bytes[_read++] : -1;
    }
}
