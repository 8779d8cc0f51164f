using System.Text.Json;
using Xunit;

namespace Zorvishek.Backend.Tests;

/// <summary>What staff publish can be played, and what children see changes whole or not at all.</summary>
public sealed class PublishingTests
{
    private const int Info = 220;
    private const int Update = 224;
    private const int List = 228;
    private const int Week = 42;

    private static readonly string[] s_five = ["0", "1", "2", "3", "4"];

    /// <summary>Week 9 of the sample has all the lessons that the road has room for.</summary>
    [Theory]
    [InlineData(20, "01234", null)]
    [InlineData(20, "0123", "5 игр, а в нём 4")]
    [InlineData(20, "012344", "5 игр, а в нём 6")]
    [InlineData(20, "", "нет игр")]
    [InlineData(20, "0123x", "Игры 5 больше нет")]
    [InlineData(9, "01234", "уже 6 уроков")]
    public async Task ALessonIsPublishedWhenItCanBePlayed(int week, string games, string? lacks)
    {
        await using var school = await TestSchool.Open();
        var staff = await school.Staff();
        var lesson = await Closed(staff, week);

        var refusal = await Save(staff, lesson, [.. games.Select(game => $"{game}")]);

        Assert.Equal(lacks is null, refusal.Status == 200);
        Assert.Contains(lacks ?? "", refusal.Text, StringComparison.Ordinal);
        var info = await staff.Send(Info, $"game_data_id={Id(lesson)}");
        Assert.Equal(lacks is null ? "1" : "0", info.At("data.is_public")!.ToString());
    }

    [Fact]
    public async Task TheRestOfAWeekStandsOnTheRoadClosed()
    {
        await using var school = await TestSchool.Open();
        var (staff, parent) = (await school.Staff(), await school.Parent());
        var lesson = await Closed(staff, week: 20);
        Assert.Equal(200, (await Save(staff, lesson, s_five)).Status);

        var road = (await parent.Send(Week, "child_id=1&week=20")).Data.EnumerateArray().ToList();
        Assert.Equal(6, road.Count);
        var open = Assert.Single(road, place => place.ValueKind == JsonValueKind.Object);
        Assert.Equal((Id(lesson), road.IndexOf(open)), (Id(open), open.GetProperty("number_in_week").GetInt32()));
    }

    /// <summary>A lesson that children don't see yet.</summary>
    private static async Task<JsonElement> Closed(TestClient staff, int week)
    {
        foreach (var topic in Enumerable.Range(1, 10))
        {
            var lessons = (await staff.Send(List, $"age_group_id=1&topic_id={topic}")).Data.EnumerateArray();
            var closed = lessons.FirstOrDefault(lesson =>
                lesson.GetProperty("week").GetInt32() == week && lesson.GetProperty("is_public").GetInt32() == 0
            );
            if (closed.ValueKind == JsonValueKind.Object)
                return closed;
        }
        throw new InvalidOperationException($"All lessons of week {week} are open.");
    }

    /// <summary>Publishes the lesson with games of another one, named by their places there.</summary>
    private static async Task<Reply> Save(TestClient staff, JsonElement lesson, IReadOnlyList<string> games)
    {
        var known = (await staff.Send(List, "age_group_id=1&topic_id=1")).Data[0].GetProperty("games");
        var ids = games.Select(game => int.TryParse(game, out var place) ? Id(known[place]) : 987654);
        return await staff.Send(
            Update,
            $"game_data_id={Id(lesson)}&name=Зима&description=&age_group_id=1&topic_id={lesson.GetProperty("topic_id")}"
                + $"&number={lesson.GetProperty("week")}&additional_program_id=&is_seasonal=0&is_test=0&is_additional=0"
                + $"&is_public=1&video=&icon=&games=[{string.Join(',', ids)}]&games_count=5"
        );
    }

    private static int Id(JsonElement record) => record.GetProperty("game_data_id").GetInt32();
}
