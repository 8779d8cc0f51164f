/*
 * Feeds literal JSON to ToResponse and WireJson.Options and checks what comes out, with no server
 * or client running. The first tests fix how errors and loosely typed values are read. The later
 * ones fix the border between an answer of the server and anything else, which ThrowIfRefused and
 * the typed Catch both rely on.
 */
using System.Text.Json;
using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

public sealed class AnswerTests
{
    [Fact]
    public void ErrorsAreListedFieldByField()
    {
        var answer =
            """{"success":false,"errors":{"email":["Занят.","Неверен."],"age":[],"password":["Короток."]}}""".ToResponse<BaseResponse>()!;

        // Each field adds a line break and then its texts with nothing between them. The empty
        // "age" list still adds its break, hence two in a row before the password.
        Assert.Equal("\r\nЗанят.Неверен.\r\n\r\nКороток.", answer.AllErrors);
        Assert.Equal("", """{"success":true,"message":"Ok"}""".ToResponse<BaseResponse>()!.AllErrors);
    }

    [Fact]
    public void TheServersHabitsAreUnderstood()
    {
        // Names match whatever their case, numbers may be quoted or written 3.0, and null becomes
        // 0, an empty text or an empty list.
        var lesson = """
            {"success":1,"data":{"Game_Data_ID":"12","name":null,"number_in_week":3.0,"topic_id":null,"is_test":"1","is_public":0,
            "video_played":true,"games_completed":[16777216,4294967295],"minigame_previews":null,"description":5,
            "games":[{"title":"А","statistic":{"additional_info":{"description":"д"},"successful_passing":1}}],"new":{}}}
            """.ToResponse<Response<LessonAnswer>>()!.Data!;

        Assert.Equal((12, "", 3, 0), (lesson.GameDataId, lesson.Name, lesson.NumberInWeek, lesson.TopicId));
        Assert.Equal((true, false, true), (lesson.IsTest, lesson.IsPublic, lesson.VideoPlayed));
        Assert.Equal([1u << 24, uint.MaxValue], lesson.GamesCompleted);
        Assert.Empty(lesson.MinigamePreviews);
        Assert.Equal("5", lesson.Description);
        Assert.Equal(
            new MiniGameStatistic(new(null, "д"), SuccessfulPassing: 1, Attempts: 0),
            lesson.Games.Single().Statistic
        );
    }

    /// <summary>
    /// Case matters: "False" is no, but "FALSE" counts as true like any other unknown word.
    /// </summary>
    [Theory]
    [InlineData("null", false)]
    [InlineData("0", false)]
    [InlineData("\"0\"", false)]
    [InlineData("\"False\"", false)]
    [InlineData("2", true)]
    [InlineData("\"FALSE\"", true)]
    [InlineData("\"yes\"", true)]
    public void AFlagIsTrueUnlessItSaysNo(string json, bool flag) =>
        Assert.Equal(flag, JsonSerializer.Deserialize<bool>(json, WireJson.Options));

    [Theory]
    [InlineData("")]
    [InlineData("<html>Войдите в сеть кафе</html>")]
    [InlineData("{}")]
    [InlineData("""{"status":"login","message":"Войдите в сеть кафе"}""")]
    [InlineData("""{"success":true,"data":"text"}""")]
    public void WhatIsNoAnswerIsNoSuccess(string body)
    {
        // Parsing stands outside Assert.Throws, so ToResponse itself must not throw on these
        // bodies.
        var answer = System.Text.Encoding.UTF8.GetBytes(body).ToResponse<Response<UserAnswer>>();

        Assert.True(Assert.Throws<RequestException>(() => answer.ThrowIfRefused()).IsNetworkError);
    }

    [Fact]
    public async Task TheTypedCatchTakesOnlyAnswersOfTheServer()
    {
        BaseResponse? caught = null;
        var refused = Task.FromException(
            new RequestException("") { Response = """{"success":false,"message":"Нет"}""" }
        );
        var broken = Task.FromException(new InvalidOperationException("other"));

        await refused.Catch<BaseResponse>(answer => caught = answer);
        // If this handler ran it would reset caught to null, and the last assertion would fail.
        await Assert.ThrowsAsync<InvalidOperationException>(() => broken.Catch<BaseResponse>(_ => caught = null));

        Assert.Equal("Нет", caught?.Message);
    }
}
