/*
 * Gathers the classes marked with StoredAsAttribute once, in the constructor, and answers lookups
 * by stored name for reading and by type for writing. Forms of types are made on first demand and
 * kept, each asking FormOf for the forms of its elements.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records;

/// <summary>
/// The closed list of classes that a stored graph may hold: every one of the given assemblies that carries
/// <see cref="StoredAsAttribute"/>. A name from a stream is only ever looked up here.
/// </summary>
public sealed class RecordClasses
{
    private readonly Dictionary<string, RecordClass> _byName = [];
    private readonly Dictionary<Type, RecordClass> _byType = [];
    private readonly ConcurrentDictionary<Type, StoredForm> _forms = new();

    public RecordClasses(params IEnumerable<Assembly> assemblies)
    {
        // Distinct matters: an assembly given twice would bring each name twice and throw below.
        foreach (var type in assemblies.Append(typeof(ContentData).Assembly).Distinct().SelectMany(a => a.GetTypes()))
        {
            // Enumerations and interfaces use the attribute only for their name; they have no
            // members to list.
            if (type.IsEnum || type.IsInterface || type.GetCustomAttribute<StoredAsAttribute>() is not { } stored)
                continue;

            var recordClass = new RecordClass(this, type, stored.Name);
            if (!_byName.TryAdd(stored.Name, recordClass))
                throw new ArgumentException(
                    $"{type} and {_byName[stored.Name].Type} are both stored as {stored.Name}."
                );
            _byType.Add(type, recordClass);
        }
    }

    public IReadOnlyCollection<RecordClass> All => _byName.Values;

    public RecordClass Of(Type type) =>
        _byType.GetValueOrDefault(type)
        ?? throw new ArgumentException($"{type} can't be stored: give it a [StoredAs] with its full stored name.");

    public bool Knows(string storedName) => _byName.ContainsKey(storedName);

    internal RecordClass Of(GraphObject graph) =>
        _byName.GetValueOrDefault(graph.ClassName)
        ?? throw new GraphFormatException($"A record can't hold a {graph.ClassName}.");

    internal StoredForm FormOf(Type type) => _forms.GetOrAdd(type, t => StoredForm.Make(t, this));

    /// <summary>
    /// An interface passes here without an entry; the object's own class is looked up when it is
    /// written or read.
    /// </summary>
    internal bool CanStore(Type type) => _byType.ContainsKey(type) || type.IsInterface;
}
