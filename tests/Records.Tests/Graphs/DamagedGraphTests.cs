using System.Buffers.Binary;
using Xunit;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests.Graphs;

public sealed class DamagedGraphTests
{
    /// <summary>What a hostile length likes to be.</summary>
    private static readonly int[] _edges = [int.MaxValue, int.MinValue, -1, 0, 1, 0x7FFFFFC7, 1 << 24];

    [Fact]
    public void AnyAlterationEndsInAGraphOrInTheOneError()
    {
        var whole = GraphWriter.ToBytes(Game());
        var random = new Random(4);
        var (read, refused, mostMemory) = (0, 0, 0L);
        for (var i = 0; i < 100_000; i++)
        {
            var damaged = Damage(whole, random);
            var before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                GraphReader.Read(damaged);
                read++;
            }
            catch (GraphFormatException)
            {
                refused++;
            }
            mostMemory = Math.Max(mostMemory, GC.GetAllocatedBytesForCurrentThread() - before);
        }

        Assert.True(read > 1000 && refused > 1000, $"{read} read, {refused} refused: the damage is one-sided");
        Assert.True(mostMemory < 8 << 20, $"{whole.Length} bytes took {mostMemory}");
    }

    private static byte[] Damage(byte[] whole, Random random)
    {
        var bytes = whole[..(random.Next(8) == 0 ? random.Next(whole.Length) : whole.Length)];
        for (var times = random.Next(1, 4); times > 0 && bytes.Length > 4; times--)
        {
            var at = random.Next(bytes.Length - 4);
            if (random.Next(3) == 0)
                BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), _edges[random.Next(_edges.Length)]);
            else
                bytes[at] = (byte)random.Next(256);
        }
        return bytes;
    }

    private static GraphObject Game()
    {
        var place = new GraphObject("Place") { { "_x", 1f }, { "_y", 2f } };
        var game = new GraphObject("Game")
        {
            { "ID", 7 },
            { "Name", "Звери" },
            { "data", new byte[40] },
            { "Table", new bool[3, 4] },
            { "Kind", new GraphEnum("Kind", 3) },
            { "Words", GraphList.Of("раз", "два") },
            {
                "Places",
                new GraphList("Place") { place, null, null, place }
            },
            {
                "PlacesOf",
                new GraphMap(GraphType.Of<int>(), GraphType.List("Place"))
                {
                    {
                        1,
                        new GraphList("Place") { place }
                    },
                }
            },
        };
        game.AddRecord("Picture", 5);
        game.AddRecords("Pictures", [5, 7]);
        game.Add("Self", game);
        return game;
    }
}
