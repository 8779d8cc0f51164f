/*
 * Checks that graphs written with _codec.WritePlain can be read by the runtime's formatter and
 * that the codec reads the formatter's output in turn. The main test sends one account through a
 * chain, codec to formatter to object to formatter to codec, and asserts on the way, so each stage
 * works on what the one before it produced. The nested classes bring the hard shapes: private
 * state in a base class, a class that derives from a list, a tuple as dictionary key and a struct.
 * The other test covers a root of another class than the one asked for.
 */
using Xunit;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests;

/// <summary>Objects stored field by field, as the runtime's formatter does it of itself.</summary>
public sealed class PlainObjectTests
{
    private static readonly RecordCodec _codec = new(new RecordClasses(typeof(PlainObjectTests).Assembly));
    private static readonly RuntimeFormatter _runtime = new(typeof(PlainObjectTests).Assembly);

    [Fact]
    public void TheRuntimeReadsWhatWeWriteAndTheOtherWay()
    {
        var account = new Account(7)
        {
            Name = "Анна",
            Weeks = [new Week { Number = 3 }, new Week { Number = 4 }],
            Status = new Status { Field = 5 },
        };
        // Three cases in one list: a titled lesson, no lesson and a lesson with its initial title,
        // which must come back as "Лес", null and "".
        account.Weeks[0].AddRange([new Lesson { Title = "Лес" }, null, new Lesson()]);
        // The lesson already in the week is used again here, so that Assert.Same below fails if a
        // shared object is read back as two equal copies.
        account.Results[(3, true)] = (Lesson)account.Weeks[0][0]!;

        var ours = _codec.WritePlain(account);
        var back = (Account)_runtime.Read(ours);
        Assert.Same(back.Results[(3, true)], back.Weeks[0][0]);
        var theirs = _runtime.Write(back);
        var again = _codec.ReadPlain<Account>(theirs);

        Assert.Equal(7, again.ID);
        Assert.Equal([3, 4], again.Weeks.Select(week => week.Number));
        Assert.Equal(["Лес", null, ""], again.Weeks[0].Select(lesson => lesson?.Title));
        // The order of the root's members counts too, since the names are compared as sequences.
        Assert.Equal(Names(GraphReader.Read(theirs)), Names(GraphReader.Read(ours)));
        Assert.Equal(GraphText.Of(GraphReader.Read(ours)), GraphText.Of(GraphReader.Read(_codec.WritePlain(again))));
    }

    [Fact]
    public void AnotherRootIsRefused() =>
        Assert.Throws<GraphFormatException>(() => _codec.ReadPlain<Account>(_codec.WritePlain(new Lesson())));

    private static IEnumerable<string> Names(GraphObject graph) => graph.Members.Select(member => member.Name);

    [Serializable]
    [StoredAs("Tests.Person")]
    public class Person(int id)
    {
        /// <summary>
        /// Private in a base class: the runtime's formatter stores such a field under the class
        /// name, a plus sign and the field name, which the codec has to match.
        /// </summary>
        private int _secret = 5;

        public int ID { get; } = id;
        public string? Name { get; set; }

        public int Secret() => _secret++;
    }

    [Serializable]
    [StoredAs("Tests.Account")]
    public sealed class Account(int id) : Person(id)
    {
        /// <summary>
        /// NonSerialized is what the runtime's formatter heeds, and it may stand only on a field,
        /// hence the target that moves it to the backing field.
        /// </summary>
        [NotStored]
        [field: NonSerialized]
        public object Service { get; } = new();

        public List<Week> Weeks { get; set; } = [];
        public Dictionary<(int, bool), Lesson> Results { get; } = [];
        public Status Status { get; set; }
    }

    public interface ILesson
    {
        string Title { get; }
    }

    [Serializable]
    [StoredAs("Tests.Lesson")]
    public sealed class Lesson : ILesson
    {
        public string Title { get; set; } = "";
    }

    /// <summary>A class that is itself a list.</summary>
    [Serializable]
    [StoredAs("Tests.Week")]
    public sealed class Week : List<ILesson?>
    {
        public int Number { get; set; }
    }

    [Serializable]
    [StoredAs("Tests.GameStatus")]
    public struct Status
    {
        public uint Field;
    }
}
