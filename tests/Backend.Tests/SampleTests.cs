using System.Text.Json;
using Microsoft.Data.Sqlite;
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
                wanted.UnionWith(Numbers(lesson.GetProperty("minigame_previews")));
                foreach (var game in lesson.GetProperty("games").EnumerateArray())
                {
                    wanted.Add(game.GetProperty("game_data_id").GetInt32());
                    wanted.UnionWith(Numbers(game.GetProperty("child_ids")));
                }
            }
        }

        var records = await Fetch(parent, wanted);
        var games = records.Values.Where(r => r.ClassName.StartsWith("MiniGames.", StringComparison.Ordinal)).ToList();
        Assert.True(games.Count >= 4 * 9 * 5 * 5, $"{games.Count} games");
        Assert.All(games, game => Assert.True(game["SoundHint"] is int, $"Nobody says «{game["Description"]}»"));
        foreach (
            var choice in games.Where(game => game.ClassName.EndsWith("ChooseRightItems", StringComparison.Ordinal))
        )
        {
            var items = (GraphList)choice["ItemsData"]!;
            var right = (GraphList)choice["CorrectIDs"]!;
            Assert.Equal(items.Count, items.Distinct().Count());
            Assert.NotEmpty(right);
            Assert.True(right.Count < items.Count && right.All(items.Contains));
        }
    }

    [Fact]
    public async Task WhatStaffChangedOutlivesANewSample()
    {
        var folder = await TestSchool.CopySample();
        using var database = new Database(Path.Combine(folder, "school.db"));
        var (id, other) = (Id("lesson/1/1/1"), Id("lesson/1/1/2"));
        database.Write(connection =>
        {
            SampleRecords.KeepAsChanged(connection, id);
            Run(connection, $"UPDATE lessons SET name = 'X' WHERE id IN ({id}, {other})");
            Run(connection, "DELETE FROM documents WHERE name = 'sample'"); // as if a file had changed
        });

        new SampleProgramme(new BackendOptions { DataFolder = folder }.SampleFolder, TimeProvider.System).Bring(
            database
        );
        Assert.Equal("X", Text($"SELECT name FROM lessons WHERE id = {id}"));
        Assert.NotEqual("X", Text($"SELECT name FROM lessons WHERE id = {other}"));
        Assert.Equal(id, Id("lesson/1/1/1"));

        int Id(string key) => int.Parse(Text($"SELECT id FROM sample_records WHERE key = '{key}'"));
        string Text(string sql) => database.Write(connection => $"{Run(connection, sql)}");
        static object? Run(SqliteConnection connection, string sql)
        {
            using var command = connection.CreateCommand();
            command.CommandText = sql;
            return command.ExecuteScalar();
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
