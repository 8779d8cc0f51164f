/*
 * Collects little-endian numbers, raw bytes and length-prefixed text in one rented array. Each
 * write reserves its place through Take, which swaps the array for a larger one when the room runs
 * out.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Text;

namespace Zorvishek.Records.Graphs;

/// <summary>Grows in pooled memory, so that writing a large picture allocates little beside the result.</summary>
internal sealed class GraphBuffer : IDisposable
{
    private byte[] _bytes = ArrayPool<byte>.Shared.Rent(4096);
    private int _length;

    /// <summary>
    /// A view into the rented array: a later write may move the bytes to another one, so use it up
    /// before writing on or disposing.
    /// </summary>
    public ReadOnlySpan<byte> Written => _bytes.AsSpan(0, _length);

    public void Byte(byte value) => Take(1)[0] = value;

    public void Int32(int value) => BinaryPrimitives.WriteInt32LittleEndian(Take(4), value);

    public void Int64(long value) => BinaryPrimitives.WriteInt64LittleEndian(Take(8), value);

    public void Int16(short value) => BinaryPrimitives.WriteInt16LittleEndian(Take(2), value);

    public void Raw(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));

    /// <summary>The length in bytes, seven bits at a time, then the text in UTF-8.</summary>
    public void Text(string text)
    {
        var length = Encoding.UTF8.GetByteCount(text);
        var rest = (uint)length;
        // The high bit says that more follows: a length of 300 becomes 0xAC, 0x02.
        for (; rest > 0x7F; rest >>= 7)
            Byte((byte)(rest | 0x80));
        Byte((byte)rest);
        Encoding.UTF8.GetBytes(text, Take(length));
    }

    public void Dispose()
    {
        ArrayPool<byte>.Shared.Return(_bytes);
        _bytes = [];
    }

    private Span<byte> Take(int count)
    {
        if (_bytes.Length - _length < count)
        {
            // Asking for at least double keeps copies rare; the checked sum throws instead of
            // wrapping round.
            var larger = ArrayPool<byte>.Shared.Rent(Math.Max(checked(_length + count), _bytes.Length * 2));
            Written.CopyTo(larger);
            ArrayPool<byte>.Shared.Return(_bytes);
            _bytes = larger;
        }
        var taken = _bytes.AsSpan(_length, count);
        _length += count;
        return taken;
    }
}
