/*
 * Runs the program's stored classes through the codec and the runtime's formatter in both
 * directions and compares the results. The class list comes from RecordClasses, so a newly added
 * class is tested without a change here. Sample builds a value for a type by recursion; Fill uses
 * it for the members of a record, while plain objects are made by it whole. Records are compared
 * through Text, plain objects through the text of their graphs and then through their bytes.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Xunit;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;

namespace Zorvishek.Records.Tests;

/// <summary>Every record class of the program, with something in each member, between our codec and the runtime's formatter.</summary>
public sealed class RecordExchangeTests
{
    private static readonly Assembly[] _program =
    [
        typeof(ContentData).Assembly,
        typeof(IMiniGame).Assembly,
        typeof(SampleGame).Assembly,
    ];
    /// <summary>
    /// The codec and the test data share this one list of classes, so the cases are those that the
    /// codec itself knows.
    /// </summary>
    private static readonly RecordClasses _classes = new(_program);
    private static readonly RecordCodec _codec = new(_classes);
    private static readonly RuntimeFormatter _runtime = new(_program) { Surrogates = new RuntimeSurrogates() };

    /// <summary>
    /// Stores content records field by field as well, instead of turning nested records into ids,
    /// to match WritePlain.
    /// </summary>
    private static readonly RuntimeFormatter _plainRuntime = new(_program) { Surrogates = new RuntimeSurrogates(true) };

    public static TheoryData<string> Records =>
        [.. _classes.All.Where(c => c.Type.IsSubclassOf(typeof(ContentData))).Select(c => c.StoredName)];

    [Theory]
    [MemberData(nameof(Records))]
    public void RecordsGoBothWays(string storedName)
    {
        // Single makes the test fail if two classes share a stored name.
        var type = _classes.All.Single(c => c.StoredName == storedName).Type;
        var record = (ContentData)Activator.CreateInstance(type)!;
        Fill(record);
        var expected = Text(record);

        // First direction: the codec writes and the runtime reads. The second, below, starts again
        // from the same record, so a failure points to one direction.
        var readByRuntime = (ContentData)_runtime.Read(GraphWriter.ToBytes(_codec.ToGraph(record)));
        Assert.Equal(expected, Text(readByRuntime));

        // The codec leaves other records to be fetched. Answering each id with an empty record
        // that carries it repeats what the surrogate does when it reads, which makes the two
        // results comparable.
        var (readByUs, nested) = _codec.Read(_runtime.Write(record), record.ID);
        foreach (var member in nested)
            member.Fill(id => RuntimeSurrogates.Record(member.RecordType, id));
        Assert.Equal(expected, Text(readByUs));
    }

    public static TheoryData<string> PlainClasses =>
        [
            .. _classes
                .All.Where(c =>
                    !c.Type.IsAssignableTo(typeof(ContentData))
                    && !c.Type.IsAssignableTo(typeof(IStoredMembers))
                    && c.Type.Assembly != typeof(SampleGame).Assembly
                )
                .Select(c => c.StoredName),
        ];

    /// <summary>What stands inside records, and what the device keeps in files of its own.</summary>
    [Theory]
    [MemberData(nameof(PlainClasses))]
    public void PlainObjectsGoBothWays(string storedName)
    {
        var type = _classes.All.Single(c => c.StoredName == storedName).Type;
        var number = 3;
        var ours = _codec.WritePlain(Sample(type, ref number)!);
        var theirs = _plainRuntime.Write(_plainRuntime.Read(ours));

        Assert.Equal(GraphText.Of(GraphReader.Read(ours)), GraphText.Of(GraphReader.Read(theirs)));
        // The type is known only at run time, so the generic ReadPlain is closed over it by
        // reflection.
        var again = typeof(RecordCodec).GetMethod(nameof(RecordCodec.ReadPlain))!.MakeGenericMethod(type);
        // Stricter than the text comparison: what was read from the runtime's bytes must be
        // written again as exactly the same bytes as at first.
        Assert.Equal(ours, _codec.WritePlain(again.Invoke(_codec, [theirs])!));
    }

    private static string Text(ContentData record)
    {
        // Members that aren't read back can't match after a round trip, so they are left out
        // before the comparison.
        var members = _classes.Of(record.GetType()).Members.Where(m => m.IsReadBack).Select(m => m.Name).ToHashSet();
        var graph = new GraphObject(record.GetType().Name);
        foreach (var (name, value, _) in _codec.ToGraph(record).Where(m => members.Contains(m.Name)))
            graph.Add(name, value);
        return GraphText.Of(graph);
    }

    private static void Fill(ContentData record)
    {
        var number = 3;
        // The counter runs on across the members, so that numbers and texts differ from one to the
        // next and a mix-up of two members shows.
        foreach (var member in _classes.Of(record.GetType()).Members)
            member.Set(record, Sample(member.Type, ref number));
    }

    private static object? Sample(Type type, ref int number)
    {
        // Counted up on every call, nested ones included, so with a start of 3 the first text is
        // "текст 4".
        number++;
        if (type == typeof(string))
            return $"текст {number}";
        // Must come before the primitive check, which bool would pass too; as a number divisible
        // by 100 it would turn out false.
        if (type == typeof(bool))
            return true;
        if (type.IsPrimitive)
            return Convert.ChangeType(number % 100, type);
        if (type.IsEnum)
            return Enum.GetValues(type).Cast<object>().Last();
        if (type.IsAssignableTo(typeof(ContentData)))
            return RuntimeSurrogates.Record(type, number);
        if (type.IsArray)
        {
            // Three long in each dimension, with only the first element set: a bool[,] becomes 3
            // by 3 with true at [0, 0] and false elsewhere.
            var array = Array.CreateInstance(type.GetElementType()!, [.. Enumerable.Repeat(3, type.GetArrayRank())]);
            array.SetValue(Sample(type.GetElementType()!, ref number), new int[type.GetArrayRank()]);
            return array;
        }

        if (Nullable.GetUnderlyingType(type) is { } underlying)
            return Sample(underlying, ref number);
        if (type.IsInterface || type.IsAssignableTo(typeof(IStoredMembers)))
            return null; // the latter are proved where they are at home
        if (type == typeof(DateTime))
            return new DateTime(2024, 2, 29);
        var constructor = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
        // Without a parameterless constructor the object is made with no constructor run, so its
        // fields are zero or null until they are set below.
        var made = constructor?.Invoke(null) ?? RuntimeHelpers.GetUninitializedObject(type);
        if (made is IList list)
        {
            // A class that is itself a list has no type arguments of its own, so the element type
            // is taken from its base class.
            var element = type.IsGenericType ? type : type.BaseType!;
            for (var i = 0; i < 2; i++)
                list.Add(Sample(element.GetGenericArguments()[0], ref number));
        }
        else if (made is IDictionary map)
            map.Add(
                Sample(type.GetGenericArguments()[0], ref number)!,
                Sample(type.GetGenericArguments()[1], ref number)
            );
        else
        {
            // The value stays boxed in an object, so setting fields works for structs too.
            foreach (var field in RuntimeSurrogates.FieldsOf(type))
                field.Set(made, Sample(field.Type, ref number));
        }
        return made;
    }
}
