/*
 * Turns a graph into indented text, so that two graphs are equal in shape and content when their
 * texts are. The private Of calls itself for the parts and shares one table of the objects already
 * met, which also ends cycles.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests;

/// <summary>A graph as text, so that two can be compared; what stands in two places is named the second time.</summary>
internal static class GraphText
{
    /// <summary>
    /// Compares by reference: two equal but separate objects must not pass for one.
    /// </summary>
    public static string Of(object? value) =>
        Of(value, new Dictionary<object, int>(ReferenceEqualityComparer.Instance));

    private static string Of(object? value, Dictionary<object, int> seen)
    {
        // Values and strings are written out each time, with their type: 5 becomes "5:Int32", so
        // it differs from a long 5.
        if (value is null or ValueType or string or GraphEnum)
            return string.Create(CultureInfo.InvariantCulture, $"{value ?? "nothing"}:{value?.GetType().Name}");
        if (seen.TryGetValue(value, out var number))
            return $"again {number}";
        // Entered before its parts are visited, so a part that points back finds it. The outermost
        // object is number 0.
        seen.Add(value, seen.Count);

        var text = new StringBuilder();
        var parts = value switch
        {
            GraphObject graph => Title(graph.ClassName, graph.Members.Select(m => $"{m.Name}={Of(m.Value, seen)}")),
            GraphList list => Title($"list {list.ElementType}", list.Select(item => Of(item, seen))),
            GraphArray array => Title($"array {array.ElementType}", array.Items.Select(item => Of(item, seen))),
            GraphMap map => Title(
                $"map {map.KeyType} {map.ValueType}",
                map.Select(entry => $"{Of(entry.Key, seen)}->{Of(entry.Value, seen)}")
            ),
            Array array => Title(
                $"{array.GetType()} {string.Join('x', Enumerable.Range(0, array.Rank).Select(array.GetLength))}",
                ((IEnumerable)array).Cast<object?>().Select(item => Of(item, seen))
            ),
            _ => throw new ArgumentException(value.GetType().ToString()),
        };
        // Each level indents the finished text of its parts once more, so depth adds up by itself.
        return text.AppendJoin("\n", parts).ToString().Replace("\n", "\n  ");

        static IEnumerable<string> Title(string title, IEnumerable<string> members) => members.Prepend(title);
    }
}
