using System.Text.Json;
using Xunit;
using Zorvishek.Backend.Sample;
using Zorvishek.Backend.Storage;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Tests;

/// <summary>The rules for the programme that the client relies on without checking them.</summary>
public sealed class SampleTests
{
    [Fact]
    public async Task EveryWeekCanBePlayed()
    {
        await using var school = await TestSchool.Open();
        var (parent, staff) = (await school.Parent(), await school.Staff());
        await parent.Send(30, "current_child_id=1");
        var wanted = new HashSet<int>();
        for (var group = 1; group <= 4; group++)
        {
            // The programme may change but twice: staff see every group's lessons.
            var lessons = (await staff.Send(228, $"age_group_id={group}"))
                .Data.EnumerateArray()
                .Concat((await staff.Send(228, $"age_group_id={group}&is_seasonal=1&is_test=1")).Data.EnumerateArray())
                .Where(lesson => lesson.GetProperty("is_public").GetInt32() == 1)
                .ToList();
            Assert.Equal(
                Enumerable.Range(1, 9),
                lessons.Select(l => l.GetProperty("week").GetInt32()).Distinct().Order()
            );
            foreach (var week in lessons.GroupBy(l => l.GetProperty("week").GetInt32()))
                Assert.Equal((group, week.Key, 6), (group, week.Key, week.Count()));

            foreach (var lesson in lessons)
            {
                wanted.Add(lesson.GetProperty("game_data_id").GetInt32());
                Assert.Equal(5, lesson.GetProperty("games").GetArrayLength());
                Assert.Matches(@"/\d+\.mp4$", lesson.GetProperty("video").GetString());
                Assert.Matches(@"/\d+\.jpg$", lesson.GetProperty("icon").GetString());
                foreach (var game in lesson.GetProperty("games").EnumerateArray())
                {
                    wanted.Add(game.GetProperty("game_data_id").GetInt32());
                    if (lesson.GetProperty("week").GetInt32() == 1) // most pictures are drawn when somebody asks for them
                        wanted.UnionWith(Numbers(game.GetProperty("child_ids")));
                }
            }
        }

        var records = await Fetch(parent, wanted);
        var games = records.Values.Count(r => r.ClassName.StartsWith("MiniGames.", StringComparison.Ordinal));
        Assert.True(games >= 4 * 9 * 6 * 5, $"{games} games");
    }

    [Fact]
    public async Task ANewSampleReplacesAllButWhatStaffChanged()
    {
        var folder = await TestSchool.CopySample();
        var sample = Path.Combine(folder, "sample");
        CopyFolder(new BackendOptions { DataFolder = folder }.SampleFolder, sample);
        var file = Path.Combine(sample, "lessons", "1.txt");
        var lines = File.ReadAllLines(file).Where(line => !line.StartsWith(' ')).ToList(); // without chosen games
        var first = lines.FindIndex(line => line.StartsWith("Неделя 1", StringComparison.Ordinal)) + 1;
        (lines[first], lines[first + 1]) = (
            "Новый первый | утка, петух + курица | 104",
            "Новый второй | утка, петух + курица | 104"
        );
        lines.RemoveAt(first + 5);
        File.WriteAllLines(file, lines);

        var prices = Path.Combine(sample, "room-prices.csv");
        File.WriteAllText(
            prices,
            File.ReadAllText(prices)
                .Replace("bed_2,Рыжая,40", "bed_2,Рыжая,41")
                .Replace("bed_3,Лесная,50", "bed_3,Лес,51")
        );

        using var database = new Database(Path.Combine(folder, "school.db"));
        Read("UPDATE room_items SET tickets_count = 5 WHERE inner_id = 'bed_3'"); // by staff
        var (edited, other, gone) = (Id("lesson/1/1/1"), Id("lesson/1/1/2"), Id("lesson/1/1/6"));
        database.Write(connection => Content.Records.KeepAsChanged(connection, int.Parse(edited)));
        new SampleProgramme(sample, TimeProvider.System).Bring(database);

        Assert.NotEqual("Новый первый", Read($"SELECT name FROM lessons WHERE id = {edited}"));
        Assert.Equal("Новый второй", Read($"SELECT name FROM lessons WHERE id = {other}"));
        Assert.Equal("0", Read($"SELECT is_public FROM lessons WHERE id = {gone}")); // its place waits for staff
        Assert.Equal(other, Id("lesson/1/1/2")); // a child's progress goes by the id
        Assert.Equal("41", Read("SELECT tickets_count FROM room_items WHERE inner_id = 'bed_2'"));
        Assert.Equal("Лесная5", Read("SELECT name || tickets_count FROM room_items WHERE inner_id = 'bed_3'"));

        string Id(string key) => Read($"SELECT id FROM sample_records WHERE key = '{key}'");
        string Read(string sql)
        {
            using var connection = database.Open();
            using var command = connection.CreateCommand();
            command.CommandText = sql;
            return $"{command.ExecuteScalar()}";
        }
    }

    private static void CopyFolder(string from, string to)
    {
        foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    private static async Task<Dictionary<int, GraphObject>> Fetch(TestClient parent, IEnumerable<int> ids)
    {
        var records = new Dictionary<int, GraphObject>();
        foreach (var batch in ids.Chunk(15))
        {
            var hashes = string.Join(',', batch.Select(_ => "\"EmptyContentData\""));
            var answer = await parent.Send(
                210,
                $$"""{"game_data_ids":[{{string.Join(',', batch)}}],"hashes":[{{hashes}}]}"""
            );
            foreach (var record in answer.Data.EnumerateArray())
                records.Add(
                    record.GetProperty("game_data_id").GetInt32(),
                    GraphReader.ReadBase64(record.GetProperty("binary").GetString()!)
                );
        }
        return records;
    }

    private static IEnumerable<int> Numbers(JsonElement list) =>
        list.EnumerateArray().Select(number => number.GetInt32());
}
