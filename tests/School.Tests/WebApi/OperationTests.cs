/*
 * Checks the exact path and body that each ApiService operation sends. Every row of Calls pairs an
 * ApiMethodType with the expected body and a delegate that calls the operation. The test runs the
 * delegate against a ScriptedServer, which records the request, and compares the record with the
 * row. Expected bodies are form fields or JSON, written out in full, so a changed order, name or
 * escape fails. To cover a new operation, add a row; the test method stays as it is.
 */
using Xunit;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>What each operation puts on the wire, where that is more than its arguments in their order.</summary>
public sealed class OperationTests
{
    /// <summary>
    /// Shared by the login and register rows. Its four values reappear, in this order, at the start
    /// of Device.
    /// </summary>
    private static readonly SignInDevice _device = new("push", "Linux", "6.1", "PC");
    /// <summary>
    /// The tail that signing in adds to its own fields. The last two, an empty appsflyer_id and the
    /// platform, do not come from _device; the platform stays Android even though the device says
    /// Linux.
    /// </summary>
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
            {
                ApiMethodType.LESSONS_UPDATE,
                "game_data_id=7&name=N&description=&age_group_id=2&topic_id=9&number=0&additional_program_id=&is_seasonal=0"
                    + "&is_test=0&is_additional=0&is_public=1&video=&icon=i&games=%5B12%2C15%5D&games_count=5"
                    + "&minigame_previews%5B0%5D=0&minigame_previews%5B1%5D=4&_method=PUT",
                api => api.LessonsUpdate(new(Lesson(), AgeGroup.age3_4, Week: -1, PlaceInWeek: 2, IsPublished: true))
            },
            {
                ApiMethodType.LESSONS_CREATE,
                "game_data_id=7&name=N&description=&age_group_id=2&topic_id=9&number=3&additional_program_id=8&is_seasonal=0"
                    + "&is_test=0&is_additional=1&is_public=0&video=&icon=i&games=%5B12%2C15%5D&games_count=2"
                    + "&minigame_previews%5B0%5D=0&minigame_previews%5B1%5D=4&number_in_week=2",
                api =>
                    api.LessonsCreate(new(Lesson(), AgeGroup.age3_4, 3, 2, IsPublished: false, AdditionalProgramId: 8))
            },
            { ApiMethodType.LESSONS_DELETE, "game_data_id=7&_method=delete", api => api.LessonsDelete(7) },
            {
                ApiMethodType.GAMES_UPDATE,
                "game_data_id=12&reward_tickets=0&title=&_method=PUT",
                api => api.GameUpdate(Lesson().MiniGames[0])
            },
            {
                ApiMethodType.UPDATE_ADDITIONAL_COURSE,
                "id=1&_method=PUT&name=N&description=&short_description=&is_sequential=1&game_data_id=0&base64_code=&active=0"
                    + "&age_group_ids%5B0%5D=2&age_group_ids%5B1%5D=3",
                api =>
                    api.UpdateAdditionalCourse(
                        new()
                        {
                            Id = 1,
                            Name = "N",
                            IsSequential = true,
                            AgeGroupIds = [2, 3],
                        }
                    )
            },
            { ApiMethodType.DELETE_ADDITIONAL_COURSE, "id=1&_method=DELETE", api => api.DeleteAdditionalCourse(1) },
            {
                ApiMethodType.GET_COURSE_BY_TOPIC,
                "topic_id=9&age_group_id=4",
                api => api.LessonGetByTopicAndLessonType(AgeGroup.age5_7, LessonType.Math, isTest: false)
            },
            { ApiMethodType.GET_COURSE_BY_TOPIC, "course_id=3&is_test=0", api => api.GetAdditionalLessons(3) },
            {
                ApiMethodType.GAME_DATA_GET_BY_TAG,
                "strict_match=1&show_tags=0&meta_tag_names=ContentData%2CTextureData",
                api => api.SearchGameDataByTags([], TextureData.MetaTags, isFullMatch: true, showTags: false)
            },
            {
                ApiMethodType.GAME_DATA_STORE_MANY,
                """{"data":[{"hash":"h","tag_names":"","meta_tag_names":"a,b","binary_code":"+/=","length":"3","""
                    + "\"child_ids[0]\":\"5\",\"child_ids[1]\":\"3\"}]}",
                api =>
                    api.GameDataAddMany([
                        new(9, "h")
                        {
                            // The length sent is that of this text, 3 characters, and not of the
                            // bytes it encodes. In JSON the plus sign must arrive as it is, where
                            // the default encoder of System.Text.Json would write an escape. The
                            // child ids become numbered keys with quoted values, in the order
                            // given here: 5 under child_ids[0], then 3 under child_ids[1]. The id
                            // 9 from the constructor is not part of this body.
                            Data = "+/=",
                            MetaTags = ["a", "b"],
                            ChildIds = [5, 3],
                        },
                    ])
            },
            {
                ApiMethodType.GAME_DATA_UPDATE,
                "game_data_id=9&name=&hash=h&tag_names=t&meta_tag_names=&binary_code=AA%3D%3D&length=4",
                api => api.GameDataUpdate(new(9, "h") { Data = "AA==", Tags = ["t"] })
            },
            {
                ApiMethodType.GAME_DATA_GET_MANY_NEW,
                """{"game_data_ids":[9,4],"hashes":["EmptyContentData","900150983cd24fb0d6963f7d28e17f72"]}""",
                api =>
                    api.GameDataGetMany(
                        [GameDataRequestData.Of(9, []), new(4, GameDataRequestData.GetMd5Hash("abc"))],
                        false
                    )
            },
            {
                ApiMethodType.PUPIL_UPDATE,
                "name=N&old_name=O&subname%5B0%5D=M&game_data_ids%5B0%5D=4&game_data_ids%5B1%5D=0",
                api => api.UpdatePupil("N", "O", [4, 0], ["N", "M"])
            },
            {
                ApiMethodType.ROOM_UPDATE_ITEM_POST,
                "tickets_count=5&inner_id=bed&id=2&name=N&remove=0",
                api => api.UpdateRoomItem(2, "bed", 5, "N", remove: false)
            },
        };

    /// <summary>
    /// A lesson with just the members that the rows need. The blank VideoLink is sent as an empty
    /// video field, and LessonType.Math leads to topic_id 9. The two games become the single text
    /// [12,15], while their previews become separate numbered fields: 0 for the game without a
    /// texture and 4 for the other. The first game also serves the GAMES_UPDATE row. Members are
    /// named by strings, so the compiler does not notice when one of them is renamed in the
    /// interface.
    /// </summary>
    private static ILesson Lesson() =>
        Stub.Of<ILesson>(
            ("ID", 7),
            ("Name", "N"),
            ("LessonType", LessonType.Math),
            ("VideoLink", " "),
            ("Icon", "i"),
            (
                "MiniGames",
                new[]
                {
                    Stub.Of<IMiniGame>(("ID", 12)),
                    Stub.Of<IMiniGame>(("ID", 15), ("PreviewTexture", new TextureData { ID = 4 })),
                }
            )
        );

    /// <summary>
    /// The key does not choose what is called; the delegate does. The key only tells which
    /// configured path the call must have used, so a row with the wrong key fails on the path.
    /// </summary>
    [Theory]
    [MemberData(nameof(Calls))]
    public async Task AnOperationIsSentAsTheServerExpectsIt(
        ApiMethodType key,
        string body,
        Func<ApiService, Task> operation
    )
    {
        // Each row gets its own server, so the recorded requests belong to this operation alone.
        // The plain answer has no data, which is enough because only the sending is checked.
        await using var server = await ScriptedServer.Start(200, """{"success":true}""");
        // Declared after the server and therefore disposed before it.
        using var client = new TestClient(server.Url);

        // An exception is caught and dropped here, whatever its type. That hides nothing about the
        // sending: if the operation failed before its request left, Single below finds no request
        // and throws.
        await Record.ExceptionAsync(() => operation(client.Api)); // some miss their data in this plain answer

        // Also fails when an operation sends more than one request, for instance by repeating
        // itself after an answer without data.
        var request = server.Requests.Single();
        // The recorded path includes any query, so fields sent in the address instead of the body
        // would fail here already.
        Assert.Equal(client.Settings.GetRequestByType(key).Method, request.Path);
        // Compared character by character: the order of the fields and the form of each escape are
        // part of the expectation.
        Assert.Equal(body, request.Body);
    }
}
