using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Content;
using Zorvishek.Backend.Storage;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample;

/// <summary>
/// Keeps the ids of the sample's records: the same word, game or lesson has the same id after every change of the
/// sample's files. What staff have changed in the editor is left as they made it.
/// </summary>
public sealed class SampleRecords
{
    private readonly SqliteConnection _connection;
    private readonly bool _isFirst;
    private readonly Dictionary<string, (int Id, bool Changed)> _known;
    private readonly Dictionary<int, string> _hashes;
    private readonly HashSet<int> _new = [];
    private readonly HashSet<int> _staffs;
    private int _lastId;

    public SampleRecords(SqliteConnection connection)
    {
        _connection = connection;
        _isFirst = !connection.ExecuteScalar<bool>("SELECT count(*) FROM documents WHERE name = 'sample'");
        _known = connection
            .Query<(string Key, int Id, bool Changed)>("SELECT key, id, changed FROM sample_records")
            .ToDictionary(row => row.Key, row => (row.Id, row.Changed));
        _hashes = connection
            .Query<(int Id, string Hash)>("SELECT id, hash FROM records")
            .ToDictionary(row => row.Id, row => row.Hash);
        _staffs =
        [
            .. StaffsWork.Records(connection),
            .. _known.Values.Where(known => known.Changed).Select(known => known.Id), // removed ones, too
        ];
        _lastId = Math.Max(
            FirstFreeId,
            connection.ExecuteScalar<int>("SELECT coalesce(max(seq), 0) FROM sqlite_sequence WHERE name = 'records'")
        );
    }

    /// <summary>The program itself asks for a few records by low numbers.</summary>
    private const int FirstFreeId = 20_000;

    /// <summary>
    /// Whether there were such records before: what came with them and is gone has been removed by staff. A damaged school
    /// may lack anything, and gets all of it like a new one.
    /// </summary>
    public bool HasBrought(string keys) =>
        !_isFirst && _known.Keys.Any(key => key.StartsWith(keys, StringComparison.Ordinal));

    /// <summary>Staff have changed the lesson or one of its games: all of them stay as they are.</summary>
    public bool IsStaffs(int id) => _staffs.Contains(id);

    /// <summary>Whether the record was stored now, since it is not as it was.</summary>
    public bool IsNew(int id) => _new.Contains(id);

    /// <summary>As <see cref="Put"/>, but what belongs to staff's lessons stays as they know it.</summary>
    public int PutLessonOrGame(string key, GraphObject graph, string[] metaTags) =>
        _known.TryGetValue(key, out var known) && IsStaffs(known.Id) && _hashes.ContainsKey(known.Id)
            ? known.Id
            : Put(key, graph, [], metaTags);

    /// <summary>Stores <paramref name="graph"/> unless the same is stored already, and gives its id.</summary>
    public int Put(string key, GraphObject graph, string[] tags, string[] metaTags, int? id = null)
    {
        var known = Find(key, id);
        if (known.Changed)
            return known.Id;

        graph["ID"] = known.Id;
        graph["tags"] = GraphList.Of(tags); // who changes the record sends them back
        var data = NewRecord.TextOf(graph);
        var hash = RecordHash.Of(data);
        if (_isFirst || _hashes.GetValueOrDefault(known.Id) != hash)
            Store(
                known.Id,
                new((string?)graph["Name"] ?? "", hash, data, [.. graph.Records.Distinct()], tags, metaTags)
            );
        return known.Id;
    }

    /// <summary>
    /// Gives the id of a picture that is drawn when somebody first asks for it. Whatever changed in the sample, it is drawn
    /// anew then; where it looks as before, clients keep their copies. What staff's lessons use stays drawn: the sample may
    /// never ask for it again.
    /// </summary>
    public int PutDrawing(string drawing, string name, string[] tags, string[] metaTags)
    {
        var known = Find($"drawing/{drawing}", id: null);
        if (known.Changed || (IsStaffs(known.Id) && _hashes.GetValueOrDefault(known.Id, "") != ""))
            return known.Id;

        Store(known.Id, new(name, Hash: "", Data: [], ChildIds: [], tags, metaTags));
        _connection.Execute(
            "INSERT INTO drawings (record_id, drawing) VALUES (@Id, @drawing)",
            new { known.Id, drawing }
        );
        return known.Id;
    }

    private (int Id, bool Changed) Find(string key, int? id)
    {
        if (_known.TryGetValue(key, out var known))
            return known;

        known = (id ?? ++_lastId, false);
        _known.Add(key, known);
        _connection.Execute("INSERT INTO sample_records (key, id) VALUES (@key, @Id)", new { key, known.Id });
        return known;
    }

    private void Store(int id, NewRecord record)
    {
        if (_hashes.ContainsKey(id))
            Content.Records.Update(_connection, id, record);
        else
            Content.Records.Add(_connection, record, id);
        _hashes[id] = record.Hash;
        _new.Add(id);
    }
}
