using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Zorvishek.School.Portable;

/// <summary>
/// Carries the values of a model's parts into bytes or out of them. All lies there as in memory, little-endian and
/// without gaps; a list has its length ahead.
/// </summary>
public abstract class ModelBytes(int version)
{
    /// <summary>Of the layout. We write the newest one only.</summary>
    public int Version { get; } = version;

    public abstract bool IsReading { get; }

    public void Value<T>(ref T value)
        where T : unmanaged => Bytes(MemoryMarshal.AsBytes(new Span<T>(ref value)));

    public void Value(ref bool value)
    {
        var stored = (byte)(value ? 1 : 0);
        Value(ref stored);
        value = stored != 0; // other readers of a bool that holds a 2 would not take it for true
    }

    /// <summary>Nothing is written as an empty text.</summary>
    public void Text(ref string? text)
    {
        var utf8 = IsReading ? [] : Encoding.UTF8.GetBytes(text ?? "");
        var length = TextLength(utf8.Length);
        Values(ref utf8, length);
        text = IsReading ? Encoding.UTF8.GetString(utf8) : text;
    }

    /// <summary>
    /// The length of a list whose entries take at least so many bytes. A damaged one is refused before anybody makes room.
    /// </summary>
    public int Count(int count, int smallestEntry)
    {
        Value(ref count);
        Claim(count, smallestEntry);
        return count;
    }

    public void Values<T>(ref T[] values, int count)
        where T : unmanaged
    {
        if (IsReading)
        {
            Claim(count, Unsafe.SizeOf<T>());
            values = GC.AllocateUninitializedArray<T>(count);
        }
        Bytes(MemoryMarshal.AsBytes(values.AsSpan(0, count)));
    }

    /// <summary>A list with its length ahead.</summary>
    public void Values<T>(ref T[] values)
        where T : unmanaged => Values(ref values, Count(values.Length, Unsafe.SizeOf<T>()));

    /// <summary>A list with its length ahead, whose entries are more than their bytes.</summary>
    public void Each<T>(ref T[] entries, int smallestEntry, Exchange<T> exchange)
    {
        var count = Count(entries.Length, smallestEntry);
        if (IsReading)
            entries = new T[count];
        foreach (ref var entry in entries.AsSpan())
            exchange(ref entry);
    }

    public void Parts<T>(ref T[] parts, int count)
        where T : class, IPortablePart, new()
    {
        if (IsReading)
            parts = new T[count];
        foreach (ref var part in parts.AsSpan())
        {
            if (IsReading)
                part = new T();
            part.Exchange(this);
        }
    }

    protected abstract void Bytes(Span<byte> bytes);

    protected abstract void Claim(int count, int smallestEntry);

    /// <summary>Seven bits a byte, the lowest first; a set top bit says that more follow.</summary>
    private int TextLength(int length)
    {
        uint read = 0;
        for (var shift = 0; shift < 35; shift += 7)
        {
            var group = (byte)(length >> shift & 0x7F | (length >> shift > 0x7F ? 0x80 : 0));
            Value(ref group);
            read |= (uint)(group & 0x7F) << shift;
            if (group < 0x80)
                return (int)read;
        }
        throw new InvalidDataException("A text of the model has no length.");
    }
}

public delegate void Exchange<T>(ref T value);

public sealed class ModelWriter(Stream stream) : ModelBytes(PortableModel.Version)
{
    public override bool IsReading => false;

    protected override void Bytes(Span<byte> bytes) => stream.Write(bytes);

    protected override void Claim(int count, int smallestEntry) { }
}

/// <exception cref="InvalidDataException">All its operations refuse damaged bytes with this.</exception>
public sealed class ModelReader(ReadOnlyMemory<byte> bytes, int version) : ModelBytes(version)
{
    private int _next;

    public int Left => bytes.Length - _next;

    public override bool IsReading => true;

    public ReadOnlyMemory<byte> Take(int length)
    {
        Claim(length, 1);
        _next += length;
        return bytes.Slice(_next - length, length);
    }

    protected override void Bytes(Span<byte> target) => Take(target.Length).Span.CopyTo(target);

    protected override void Claim(int count, int smallestEntry)
    {
        if (count < 0 || (long)count * smallestEntry > Left)
            throw new InvalidDataException(
                $"The model is cut off or damaged: {count} entries can't follow at byte {_next}."
            );
    }
}
