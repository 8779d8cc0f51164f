using Microsoft.Data.Sqlite;
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Backend.Storage;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.LocalStore;

/// <summary>The back end writes the sample's records by names alone; a misspelled one would be read as nothing.</summary>
public sealed class SampleRecordTests
{
    [Fact]
    public async Task TheSampleFillsEveryMemberOfEveryRecord()
    {
        var folder = Directory.CreateTempSubdirectory("sample").FullName;
        await using (await LocalBackend.Start(new BackendOptions { DataFolder = folder })) { }
        var classes = new RecordClasses(typeof(MiniGame).Assembly);
        var codec = new RecordCodec(classes);

        var faults = new SortedSet<string>();
        var seen = new HashSet<string>();
        foreach (var (id, data) in Records(Path.Combine(folder, "school.db")))
        {
            var graph = GraphReader.Read(data, classes.Knows);
            seen.Add(graph.ClassName);
            var type = classes.All.Single(known => known.StoredName == graph.ClassName);
            var record = codec.FromGraph(graph, id).Record;
            foreach (var member in type.Members.Where(member => member.IsReadBack))
            {
                if (!graph.TryGet(member.Name, out var stored))
                    faults.Add($"{graph.ClassName}.{member.Name} is missing");
                else if (stored is not null && member.RecordType is null && member.Get(record) is null)
                    faults.Add($"{graph.ClassName}.{member.Name} is of another type");
            }
            if (record is MiniGame game)
            {
                var written = GraphWriter.ToBytes(codec.ToGraph(game));
                game.FitNumbers();
                if (!written.SequenceEqual(GraphWriter.ToBytes(codec.ToGraph(game))))
                    faults.Add($"{graph.ClassName} {id} has numbers that no game can have");
            }
            foreach (var name in graph.Select(member => member.Name).Except(type.Members.Select(member => member.Name)))
                faults.Add($"{graph.ClassName} has no {name}");
        }

        TestFolder.Delete(folder);
        Assert.Empty(faults);
        Assert.Contains("MiniGames.Memory.Memory", seen);
        Assert.Contains("Core.Lesson", seen);
    }

    /// <summary>Without the pictures that nobody has asked for yet.</summary>
    private static IEnumerable<(int Id, byte[] Data)> Records(string file)
    {
        using var connection = new SqliteConnection($"Data Source={file};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = "SELECT id, data FROM records WHERE length(data) > 0";
        using var reader = command.ExecuteReader();
        while (reader.Read())
            yield return (reader.GetInt32(0), Convert.FromBase64String(reader.GetString(1)));
    }
}
