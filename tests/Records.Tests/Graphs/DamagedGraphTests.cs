/*
 * Damages the bytes of a valid graph in 100,000 ways and checks that reading them either works or
 * throws GraphFormatException, and takes little memory. Game supplies the record, Damage alters a
 * copy of its bytes, and the seed alone decides how, so a failure can be repeated from the number
 * in its message.
 */
using System.Buffers.Binary;
using Xunit;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests.Graphs;

public sealed class DamagedGraphTests
{
    private static readonly RecordCodec _codec = new(new RecordClasses(typeof(SampleGame).Assembly));

    /// <summary>What a hostile length likes to be.</summary>
    private static readonly int[] _edges = [int.MaxValue, int.MinValue, -1, 0, 1, 0x7FFFFFC7, 1 << 24];

    [Fact]
    public void AnyAlterationEndsInARecordOrInTheOneError()
    {
        var whole = GraphWriter.ToBytes(_codec.ToGraph(Game()));
        var (read, refused) = (0, 0);
        Parallel.For(
            0,
            100_000,
            seed =>
            {
                var damaged = Damage(whole, new Random(seed));
                // Counted for this thread, so the other alterations running at the same time do
                // not disturb it.
                var before = GC.GetAllocatedBytesForCurrentThread();
                try
                {
                    _codec.Read(damaged, 1);
                    Interlocked.Increment(ref read);
                }
                catch (GraphFormatException)
                {
                    Interlocked.Increment(ref refused);
                }
                catch (Exception other)
                {
                    throw new InvalidOperationException($"Alteration {seed}", other);
                }
                var memory = GC.GetAllocatedBytesForCurrentThread() - before;
                // The shift binds before the comparison: the limit is 8 x 1,048,576 bytes. It
                // catches a reader that believes a huge length and reserves room for it.
                Assert.True(memory < 8 << 20, $"Alteration {seed} of {whole.Length} bytes took {memory}");
            }
        );

        // Both outcomes must occur in more than 1 % of the cases, otherwise the test would prove
        // little about one of them.
        Assert.True(read > 1000 && refused > 1000, $"{read} read, {refused} refused: the damage is one-sided");
    }

    private static byte[] Damage(byte[] whole, Random random)
    {
        // One time in eight the bytes are also cut off, perhaps down to nothing. The range makes a
        // copy, so the shared array stays whole for the other threads.
        var bytes = whole[..(random.Next(8) == 0 ? random.Next(whole.Length) : whole.Length)];
        for (var times = random.Next(1, 4); times > 0 && bytes.Length > 4; times--)
        {
            // Leaves room for the four bytes of an integer, which is why arrays of four bytes or
            // fewer are not altered.
            var at = random.Next(bytes.Length - 4);
            if (random.Next(3) == 0)
                BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), _edges[random.Next(_edges.Length)]);
            else
                bytes[at] = (byte)random.Next(256);
        }
        return bytes;
    }

    /// <summary>
    /// Fills members of many kinds, so that the damage can hit arrays, lists, maps, enums and
    /// nested records. The one place goes in at four spots.
    /// </summary>
    private static SampleGame Game()
    {
        var place = new Place(1, 2);
        return new SampleGame
        {
            Name = "Звери",
            Bytes = new byte[40],
            Blocked = new bool[3, 4],
            Tool = Tool.Brush,
            Tools = [Tool.Brush],
            tags = ["раз", "два"],
            Places = [place, place],
            Size = place,
            Background = new(new(1, 0, 0, 1)),
            ItemsOf = new() { [0] = [1, 2] },
            PlacesOf = new() { [1] = [place] },
            Picture = new() { ID = 5 },
            Pictures = [new() { ID = 5 }, new() { ID = 7 }],
        };
    }
}
