using Xunit;
using Zorvishek.Backend;
using Zorvishek.Engine;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>
/// Every endpoint, asked by the real client of the real server, as a parent and then the staff would use them in one
/// long session.
/// </summary>
public sealed class WholeServiceTests : IAsyncLifetime
{
    private static readonly SignInDevice _device = new("push-1", "Linux", "6.1", "PC");
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("service");
    private LocalBackend _server = null!;
    private TestClient _client = null!;

    public async ValueTask InitializeAsync()
    {
        var sample = Path.Combine(Path.GetDirectoryName(Assets.Folder)!, "sample");
        _server = await LocalBackend.Start(new() { DataFolder = _folder.FullName, SampleFolder = sample });
        _client = new(_server.Address.GetLeftPart(UriPartial.Authority));
    }

    public async ValueTask DisposeAsync()
    {
        _client.Dispose();
        await _server.DisposeAsync();
        TestFolder.Delete(_folder.FullName);
    }

    [Fact]
    public async Task EveryEndpointAnswersItsOperation()
    {
        await BeforeSigningIn();
        await AsParent();
        await AsStaff();
        await Leaving();

        var answered = _server.RequestLog.All.Where(r => r.Status == 200).Select(r => (ApiMethodType)r.Key).ToHashSet();
        Assert.Empty(Enum.GetValues<ApiMethodType>().Except([ApiMethodType.NONE, .. answered]));
    }

    private async Task BeforeSigningIn()
    {
        var api = _client.Api;
        var groups = await Data(api.GetAgeGroups());
        Assert.Equal((2, 3), (groups[0].StartingAge, groups[0].FinalAge));
        Assert.NotEmpty(groups[0].Topics);
        Assert.NotEmpty(await Data(api.ShowAllTutorials()));
        Assert.NotEmpty(await Data(api.GetVersion()));
        Assert.NotNull((await Data(api.GetRegions()))[0].TimeZone);
        Assert.NotEmpty(await Data(api.GetPrivacyPolicy()));
        Assert.NotEmpty(await Data(api.GetLicense()));
        await Ask(api.ValidateField("email", "new@example.test", "registr"));

        var region = new Region { Name = "Москва", TimeZone = "+03:00" };
        await Data(api.Register("New@example.test", "secret1", "secret1", "Анна", region, _device));
        await Ask(api.SendPassword("new@example.test"));
        await Ask(api.ResetPassword(TokenFromLetter(), "secret2"));
        await api.LoginGuest(_device);
        await api.Login(ApiService.LoginAppType.Game, "new@example.test", "secret2", _device);
        (await api.BindSocial("facebook", "f1", "t")).ThrowIfRefused();
        await api.LoginSocial(AuthProvider.FB, "f1", "t", _device);
        await Ask(api.UnbindSocial("facebook"));
    }

    private async Task AsParent()
    {
        var api = _client.Api;
        await Ask(api.SendEmailConfirmation());
        await Ask(api.ValidateField("phone", "+7 900 000-00-00", "edit"));
        var user = await Data(api.GetUser());
        Assert.Equal(("Анна", "+03:00", false), (user.Name, user.Timezone, user.ShowTutorial));
        var changed = new ProfileInfo("Ольга", "", "", user.Email, "", "", "");
        Assert.Equal("Ольга", (await Data(api.UpdateProfile(user.Id, changed))).Name);
        Assert.True((await Data(api.ViewTutorial(true))).ShowTutorial);

        var born = DateTime.Now.AddYears(-3).AddDays(-9).ToString("yyyy-MM-dd");
        var child = await Data(api.ChildAdd("Маша", "fox", born, true));
        Assert.Equal((7, born), (child.AvatarId, child.Birthday[..10]));
        child = await Data(
            api.ChildUpdate(child.Id, "Маша", "fox", "female", born, StudyMode.Serial, true, [1, 3], "09:30")
        );
        Assert.Equal((true, "1,3"), (child.IsSequential, child.NotificationDaysOfWeek));
        await Data(api.ChildChangeProgram(child.Id, 3));
        child = await Data(api.SetCurrentChild(child.Id));
        var course = child.Courses.Single(c => c.CourseId == child.CurrentCourseId.course_id && c.Main);
        await Data(api.SetCurrentCourse(true, course.CourseId));
        Assert.NotEmpty(await Data(api.SetCurrentWeek(1, child.Id)));
        var lessons = await Data(api.ShowWeek(child.Id, 1));
        var lesson = lessons.First(l => !l!.IsTest)!;
        Assert.Equal(6, lessons.Count);
        Assert.Equal(5, lesson.Games.Count);
        await Ask(api.SetCurrentLesson(true, course.CourseId, lesson.GameDataId));
        await Data(api.GetAllAdditionalPrograms());

        const uint won = 1 << 24 | 1;
        lesson = await Data(api.StoreCompletedVideo(0, 1, child.Id, lesson.GameDataId));
        Assert.True(lesson.VideoPlayed);
        var game = await Data(api.StoreCompletedGame(0, 0, lesson.GameDataId, won, child.Id, true, null));
        Assert.Equal((won, true), (game.Status, game.AddTickets));
        lesson = await Data(api.StoreCompletedLesson(0, child.Id, lesson.GameDataId));
        Assert.Equal(won, lesson.GamesCompleted[0]);
        await Data(api.StoreCompletedTest(80, 5, 4, 0, child.Id, lesson.GameDataId));
        var unsent = new ProgressUpload.Game(0, 1, won, lesson.GameDataId, child.Id, 1, null);
        await Ask(api.SaveProgress(new([new(1, [], [], [unsent], [])])));
        Assert.True(await Data(api.AddTickets(1000)) >= 1000);
        await Ask(api.AddSpentTime(60, child.Id));

        var awards = await api.GetDailyAwards();
        Assert.Equal((true, true), (awards!.FirstLoginToday, awards.Data[0].Reward > 0));
        await Ask(api.CheckDailyAwards());
        await Ask(api.SetHintsAsShowed());
        Assert.NotEmpty(await Data(api.GetInstructions()));
        Assert.NotNull((await Data(api.GetAskAndAnswers()))[0].FaqParagraphs);
        await Ask(api.SendSupport("Тема", "Спасибо", "other"));
        await Ask(api.RateApp(5));

        Assert.Contains((await api.RoomLoad(child.Id))!.Data, (string[])["", "NaN"]);
        await api.RoomSave(child.Id, "cm9vbQ==");
        Assert.Equal("cm9vbQ==", await Data(api.RoomLoad(child.Id)));
        var things = await api.RoomGetItems(child.Id);
        var thing = things.First(t => t.TicketsCount < 500);
        await api.RoomItemBuy(child.Id, thing.Id, thing.TicketsCount);
        await Ask(Records(ApiMethodType.GAME_DATA_GET_MANY_NEW, lesson.GameDataId));
    }

    private async Task AsStaff()
    {
        var api = _client.Api;
        const string email = "staff@example.test";
        await api.Login(ApiService.LoginAppType.Admin, email, "zorvishek-staff", _device);

        var lessons = await api.LessonGetByTopicAndLessonType(AgeGroup.age3_4, LessonType.Math, isTest: false);
        Assert.True((await Data(api.LessonInfo(lessons![0].GameDataId))).IsPublic);
        await Ask(Send(ApiMethodType.GAME_DATA_TAGS_GET_ALL));
        await Ask(Send(ApiMethodType.GAME_DATA_GET_BY_TAG, ("meta_tag_names", "Lesson"), ("strict_match", "1")));
        var record = new Form
        {
            { "hash", "EmptyContentData" },
            { "binary_code", "AAEC" },
            { "length", 4 },
        };
        var id = (await Data(api.SendRequest<Response<GameInfo>>(ApiMethodType.GAME_DATA_STORE, record))).Id;
        await Ask(api.SendRequest<BaseResponse>(ApiMethodType.GAME_DATA_STORE_MANY, """{"data":[]}"""));
        await Ask(
            Send(
                ApiMethodType.GAME_DATA_UPDATE,
                ("game_data_id", $"{id}"),
                ("hash", "EmptyContentData"),
                ("binary_code", "AAEC")
            )
        );
        await Ask(Records(ApiMethodType.GAME_DATA_GET_MANY, id));

        var game = Stub.Of<IMiniGame>(("ID", id), ("TicketsToAchieve", 5), ("Title", "Игра"));
        await Ask(api.GameCreate(game));
        await Ask(api.GameUpdate(game));
        var lesson = new LessonRequestData(
            Stub.Of<ILesson>(
                ("ID", id),
                ("Name", "Урок"),
                ("VideoLink", ""),
                ("Icon", ""),
                ("MiniGames", new[] { game })
            ),
            AgeGroup.age3_4,
            Week: 1,
            PlaceInWeek: 0,
            IsPublished: false
        );
        await Ask(api.LessonsCreate(lesson));
        await Ask(api.LessonsUpdate(lesson));
        Assert.False((await Data(api.LessonInfo(id))).IsPublic);
        await Ask(api.LessonsDelete(id));
        await Ask(api.GameDelete(id));
        await Ask(Send(ApiMethodType.GAME_DATA_DELETE, ("game_data_id", $"{id}")));

        var course = await Data(api.CreateAdditionalCourse(new() { Name = "Курс", AgeGroupIds = [1] }));
        await Ask(api.UpdateAdditionalCourse(course with { Name = "Кружок" }));
        Assert.Contains((await api.AdditionalCourses())!, c => c.Id == course.Id && c.Name == "Кружок");
        await Ask(api.DeleteAdditionalCourse(course.Id));

        var tutorial = await Data(api.CreateTutorial(new() { Title = "Экран", GameDataId = 1 }));
        Assert.Equal(9, (await Data(api.UpdateTutorial(tutorial with { Position = 9 }))).Position);
        Assert.DoesNotContain(await Data(api.DeleteTutorial(tutorial)), t => t.Id == tutorial.Id);

        await api.RoomCreateItems("test-bed", 7);
        var bed = (await api.RoomGetItemsAdmin())!.Single(i => i.InnerId == "test-bed");
        await api.UpdateRoomItem(bed.Id, bed.InnerId, 8, "Кровать", remove: true);

        await Ask(Send(ApiMethodType.PUPIL_CREATE, ("name", "Ия"), ("subname[0]", "Ийка")));
        await Ask(Send(ApiMethodType.PUPIL_UPDATE, ("name", "Ия"), ("old_name", "Ия")));
        await Ask(Send(ApiMethodType.PUPIL_GET_ALL));
        await Ask(Send(ApiMethodType.PUPIL_GET_SOUNDS, ("name", "Ия")));
        await Ask(Send(ApiMethodType.PUPIL_DELETE, ("name", "Ия")));
    }

    private async Task Leaving()
    {
        var api = _client.Api;
        await Ask(api.Logout());
        var refused = await Assert.ThrowsAsync<RequestException>(() => api.GetUser());
        Assert.Equal("Unauthenticated", refused.Refusal?.Message[..15]);
        await api.Login(ApiService.LoginAppType.Game, "new@example.test", "secret2", _device);
        await Ask(api.RemoveAccount());
    }

    private string TokenFromLetter()
    {
        var letter = Directory.GetFiles(Path.Combine(_folder.FullName, "mail")).Single();
        return File.ReadAllText(letter).Split("token=")[1].Trim();
    }

    private Task<BaseResponse?> Records(ApiMethodType key, int id) =>
        _client.Api.SendRequest<BaseResponse>(key, $$"""{"game_data_ids":[{{id}}],"hashes":["EmptyContentData"]}""");

    private Task<BaseResponse?> Send(ApiMethodType key, params (string Name, string Value)[] fields)
    {
        var form = new Form();
        foreach (var (name, value) in fields)
            form.Add(name, value);
        return _client.Api.SendRequest<BaseResponse>(key, form);
    }

    private static async Task Ask(Task<BaseResponse?> question) => (await question).ThrowIfRefused();

    private static async Task<T> Data<T>(Task<Response<T>?> question)
    {
        var answer = await question;
        answer.ThrowIfRefused();
        return answer.Data!;
    }

    private sealed record GameInfo
    {
        public int Id { get; init; }
    }
}
