/*
 * Checks that GraphReader and GraphWriter understand the same bytes as the runtime's formatter.
 * The first test sends an Everything from the runtime through both and back; the second builds a
 * graph by hand and lets the runtime read it. The nested types are the test data: their StoredAs
 * names are the class names in the graphs, and their initial values are what the first test
 * expects.
 */
using Xunit;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests.Graphs;

/// <summary>Graphs written by the runtime's formatter and by ours are read by the other.</summary>
public sealed class RuntimeExchangeTests
{
    private static readonly RuntimeFormatter _runtime = new(typeof(RuntimeExchangeTests).Assembly);

    [Fact]
    public void EveryShapeOfValueGoesBothWays()
    {
        var written = GraphReader.Read(_runtime.Write(new Everything()));
        var back = _runtime.Read(GraphWriter.ToBytes(written));

        // Writes the restored object once more and compares the texts, so whatever got lost on the
        // way through GraphWriter shows up as a difference.
        Assert.Equal(GraphText.Of(written), GraphText.Of(GraphReader.Read(_runtime.Write(back))));

        // The comparison above reads both sides with the same GraphReader and would miss an error
        // made twice, so some values are also checked against the fields of Everything.
        Assert.Equal("кот", written["Text"]);
        Assert.Equal(5, written["Maybe"]);
        Assert.True(((bool[,])written["Table"]!)[1, 2]);
        Assert.Equal([5, 7], (GraphList)written["Numbers"]!);
        Assert.Equal(new GraphEnum("Tests.Fruit", (short)3), written["Fruit"]);
        // Same, not Equal: one object in two places must stay one object, and a reference to
        // itself must lead back to the root.
        Assert.Same(written["Place"], written["SamePlace"]);
        Assert.Same(written, written["Self"]);
        Assert.Equal(2.5f, ((GraphObject)((GraphList)((GraphMap)written["PlacesOf"]!).Entries[0].Value!)[0]!)["_x"]);
    }

    [Fact]
    public void AGraphMadeByHandBecomesTheObject()
    {
        // One object is used for Place, SamePlace and twice in Places; the checks below expect a
        // single instance after reading.
        var place = new GraphObject("Tests.Place") { { "_x", 1f }, { "_y", 2f } };
        // Names only some fields of Everything, so the test also relies on the runtime accepting
        // that the others are absent. A null has no type of its own, hence the explicit GraphType
        // for Text.
        var graph = new GraphObject("Tests.Everything")
        {
            { "Text", null, GraphType.String },
            { "Picture", new byte[] { 1, 2, 3 } },
            { "Place", place },
            { "SamePlace", place },
            {
                "Places",
                new GraphList(place.Type) { place, null, place }
            },
            {
                "Table",
                new[,]
                {
                    { true },
                    { false },
                }
            },
            { "Fruit", new GraphEnum("Tests.Fruit", (short)3) },
            { "Words", GraphList.Of("а", "б") },
        };
        // A call of its own, because a collection initializer can only call Add. The field it
        // fills is an int?.
        graph.AddRecord("Maybe", 12);

        var read = (Everything)_runtime.Read(GraphWriter.ToBytes(graph));

        Assert.Null(read.Text);
        Assert.Equal([1, 2, 3], read.Picture);
        Assert.Same(read.Place, read.SamePlace);
        Assert.Equal([read.Place, null, read.Place], read.Places);
        Assert.True(read.Table[0, 0]);
        Assert.Equal(Fruit.Pear, read.Fruit);
        Assert.Equal(["а", "б"], read.Words);
        Assert.Equal(12, read.Maybe);
    }

    /// <summary>
    /// Stored as a short, so the graphs must hold (short)3 for Pear; a plain 3 would be an int.
    /// </summary>
    [StoredAs("Tests.Fruit")]
    public enum Fruit : short
    {
        Apple,
        Pear = 3,
    }

    [StoredAs("Tests.Status")]
    [Serializable]
    public struct Status
    {
        public uint Value;
    }

    [StoredAs("Tests.Place")]
    [Serializable]
    public sealed class Place
    {
        /// <summary>
        /// The first test expects this 2.5 inside PlacesOf.
        /// </summary>
        public float _x = 2.5f;
        public float _y = -1;
    }

    /// <summary>
    /// Each field stands for one shape of value, and its name is the member name in the graph.
    /// Changing a value or a name that the tests mention breaks them; a new shape is covered by
    /// adding a field.
    /// </summary>
    [StoredAs("Tests.Everything")]
    [Serializable]
    public sealed class Everything
    {
        public bool Yes = true;
        public byte Byte = 1;
        public sbyte SmallByte = -2;
        public char Letter = 'ж';
        public short Short = -3;
        public ushort UShort = 4;
        public uint UInt = 5;
        public long Long = long.MinValue;
        public ulong ULong = 7;
        public double Double = 0.1;
        public decimal Decimal = 1.25m;
        public DateTime Date = new(2024, 2, 29, 1, 2, 3, DateTimeKind.Utc);
        public TimeSpan Span = TimeSpan.FromMinutes(3);
        public string? Text = "кот";
        public string? NoText;
        public int? Maybe = 5;
        /// <summary>
        /// With Maybe this gives both cases of an int?, one with a value and one without.
        /// </summary>
        public int? Nothing;
        public object Boxed = 6;
        /// <summary>
        /// Elements of different types, a null among them, so each must carry its own type.
        /// </summary>
        public object[] Mixed = [1, "два", new Place(), null!];
        public byte[] Picture = [9, 8, 7];
        public int[] Ints = [1, -1];
        public DateTime[] Dates = [new(2000, 1, 1)];
        public char[] Letters = ['а', 'b'];
        public string?[] Texts = ["а", null, "б"];
        public Place?[] PlaceArray = [new(), null];
        /// <summary>
        /// Two rows of three, so swapped dimensions would be noticed. The first test looks at [1,
        /// 2], the last cell.
        /// </summary>
        public bool[,] Table =
        {
            { true, false, false },
            { false, true, true },
        };
        /// <summary>
        /// Holds no elements, yet its dimensions must survive: GraphText writes them as 0x4.
        /// </summary>
        public float[,] Empty = new float[0, 4];
        public List<int> Numbers = [5, 7];
        public List<string?> Words = ["раз", null, "два", "три", "четыре"];
        public List<Fruit> Fruits = [Fruit.Pear, Fruit.Apple];
        public List<Place?> Places = [new(), null];
        public List<Status> Statuses = [new() { Value = 8 }];
        /// <summary>
        /// A list within a list, the second of them empty.
        /// </summary>
        public List<List<Place>> Rows =
        [
            [new()],
            [],
        ];
        public Dictionary<int, List<int>> ItemsOf = new() { [0] = [1, 2], [1] = [] };
        public Dictionary<int, List<Place>> PlacesOf = new() { [3] = [new()] };
        /// <summary>
        /// The keys differ only in the bool, so both parts of the pair must be kept.
        /// </summary>
        public Dictionary<(int, bool), Place> ByPair = new() { [(1, true)] = new(), [(1, false)] = new() };
        public Dictionary<Fruit, string> ByFruit = new() { [Fruit.Pear] = "груша" };
        public Dictionary<string, int> ByText = new() { ["а"] = 1 };
        public Dictionary<int, int> NoEntries = [];
        public Fruit Fruit = Fruit.Pear;
        /// <summary>
        /// The largest uint, which would not fit a signed 32-bit integer.
        /// </summary>
        public Status Status = new() { Value = uint.MaxValue };
        public Inner Nested = new();
        public Place Place = new();
        public Place SamePlace;
        public Everything Self;

        public Everything()
        {
            // Done here because a field initializer can't refer to another field or to this. The
            // two lines give the graph its shared object and its cycle.
            SamePlace = Place;
            Self = this;
        }

        /// <summary>
        /// The plus sign is how reflection writes the name of a nested type.
        /// </summary>
        [Serializable]
        [StoredAs("Tests.Everything+Inner")]
        public sealed class Inner
        {
            /// <summary>
            /// An automatic property, so what is stored is the hidden field behind it, whose name
            /// is not a C# identifier.
            /// </summary>
            public int Auto { get; set; } = 4;
        }
    }
}
