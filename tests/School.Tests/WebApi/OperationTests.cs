using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>What each operation puts on the wire, where that is more than its arguments in their order.</summary>
public sealed class OperationTests
{
    private static readonly SignInDevice _device = new("push", "Linux", "6.1", "PC");
    private const string Device =
        "device_token=push&os_family=Linux&os_version=6.1&device_name=PC&appsflyer_id=&platform=Android";

    public static TheoryData<ApiMethodType, string, Func<ApiService, Task>> Calls =>
        new()
        {
            { ApiMethodType.LOGIN_GUEST, Device, api => api.LoginGuest(_device, " ", "") },
            { ApiMethodType.LOGIN_GUEST, Device + "&email=a%40b.ru", api => api.LoginGuest(_device, "A@b.ru") },
            {
                ApiMethodType.LOGIN_ADMIN,
                $"email=a&password=P&{Device}&client=content-editor",
                api => api.Login(ApiService.LoginAppType.Admin, "A", "P", _device)
            },
            {
                ApiMethodType.LOGIN_SOCIAL,
                $"social_network=gamecenter&id=1&token=T&{Device}",
                api => api.LoginSocial(AuthProvider.AppleId, "1", "T", _device)
            },
            {
                ApiMethodType.LOGIN_SOCIAL,
                $"social_network=&id=1&token=T&{Device}",
                api => api.LoginSocial(AuthProvider.GooglePlay, "1", "T", _device)
            },
            {
                ApiMethodType.REGISTER,
                $"email=a&password=P&password_confirmation=P&name=N&region_name=&timezone=&{Device}",
                api => api.Register("A", "P", "P", "N", null, _device)
            },
            {
                ApiMethodType.RESET_PASS,
                "token=T&password=P&password_confirmation=P",
                api => api.ResetPassword("T", "P")
            },
            {
                ApiMethodType.VALIDATION_AUTHORIZED,
                "name=email&value=A%40b&method=edit",
                api => api.ValidateField("email", "A@b", "edit")
            },
            {
                ApiMethodType.VALIDATION,
                "name=email&value=A%40b&method=Edit",
                api => api.ValidateField("email", "A@b", "Edit")
            },
            {
                ApiMethodType.CHILD_UPDATE,
                "i_child_id=3&name=N&avatar=fox&gender=male&birthday=2022-01-02&study_mode=Serial"
                    + "&remind_about_lessons=1&notification_days_of_week=1%2C3%2C5&notification_time_send=09%3A30",
                api => api.ChildUpdate(3, "N", "fox", "male", "2022-01-02", StudyMode.Serial, true, [1, 3, 5], "09:30")
            },
            {
                ApiMethodType.CHILD_STORE,
                "name=N&avatar=fox&birthday=&remind_about_lessons=0&platform=Android",
                api => api.ChildAdd("N", "fox", null, false)
            },
            { ApiMethodType.SET_CURRENT_COURSE, "main=0&course_id=9", api => api.SetCurrentCourse(false, 9) },
            {
                ApiMethodType.COMPLETED_TEST_STORE,
                "percent=99&number_of_tasks=5&number_of_correct=4&lesson_number=2&game_data_id=7&child_id=3",
                api => api.StoreCompletedTest(99.9f, 5, 4, 2, 3, 7)
            },
            {
                ApiMethodType.COMPLETED_GAME_STORE,
                "lesson_number=2&game_number=0&status=4294967295&game_data_id=7&child_id=3&successful_passing=1&description=",
                api => api.StoreCompletedGame(2, 0, 7, uint.MaxValue, 3, true, null)
            },
            { ApiMethodType.CHILD_ADD_TICKETS, "tikets=-5", api => api.AddTickets(-5) },
            {
                ApiMethodType.SAVE_PROGRESS,
                """{"weeks":[{"number":"4","lessons":[],"videos":[{"lesson_number":"1","game_data_id":"7","child_id":"3"}],"""
                    + "\"games\":["
                    + """{"lesson_number":"1","game_number":"0","status":"16777217","game_data_id":"7","child_id":"3","""
                    + "\"successful_passing\":\"1\",\"description\":null}],\"tests\":[]}]}",
                api => api.SaveProgress(new([new(4, [], [new(1, 7, 3)], [new(1, 0, 16777217, 7, 3, 1, null)], [])]))
            },
        };

    [Theory]
    [MemberData(nameof(Calls))]
    public async Task AnOperationIsSentAsTheServerExpectsIt(
        ApiMethodType key,
        string body,
        Func<ApiService, Task> operation
    )
    {
        await using var server = await ScriptedServer.Start(200, """{"success":true,"data":{}}""");
        using var client = new TestClient(server.Url);

        await operation(client.Api);

        var request = server.Requests.Single();
        Assert.Equal(client.Settings.GetRequestByType(key).Method, request.Path);
        Assert.Equal(body, request.Body);
    }
}
