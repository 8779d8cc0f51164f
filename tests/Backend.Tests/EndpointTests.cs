using System.Security.Cryptography;
using System.Text;
using Xunit;

namespace Zorvishek.Backend.Tests;

/// <summary>The whole table from outside: every endpoint does its work for who may ask, and for nobody else.</summary>
public sealed class EndpointTests(ITestOutputHelper output)
{
    private static readonly int[] ForStaff =
    [
        199,
        202,
        203,
        204,
        205,
        207,
        208,
        220,
        222,
        224,
        226,
        228,
        229,
        232,
        234,
        236,
        243,
        244,
        245,
        303,
        306,
        450,
        451,
        452,
        1229,
        1230,
        1231,
    ];

    [Fact]
    public async Task EveryEndpointAnswersItsForm()
    {
        await using var school = await TestSchool.Open();
        var text = Convert.ToBase64String("graph"u8);
        var record =
            $"hash={Md5(text)}&tag_names=Звери,дом&meta_tag_names=ContentData,TextureData&binary_code={text}&length={text.Length}";
        var actors = new Dictionary<string, TestClient>
        {
            ["visitor"] = school.Visitor(),
            ["parent"] = await school.Parent(),
            ["staff"] = await school.Staff(),
        };

        // Who asks, which key, what is sent, and what the answer must hold: a path, or a path and its value.
        // "$name" stands for a value that an earlier answer gave under "-> name".
        (string Actor, int Key, string Form, string Expected)[] table =
        [
            ("visitor", 44, "", "data.0.topics.5.topic_id"),
            ("visitor", 242, "", "data.0.game_data_id"),
            ("visitor", 15, "", "data.2.name = ruStore_app_version"),
            ("visitor", 3, "", "data.0.timezone"),
            ("visitor", 7, "", "message"),
            ("visitor", 8, "", "data"),
            ("visitor", 1, "name=email&value=new@example.test&method=registr", "success = True"),
            (
                "visitor",
                22,
                "email=New@example.test&password=secret1&password_confirmation=secret1&name=Анна&device_token=d",
                "data.uid_token"
            ),
            ("visitor", 21, "email=new@example.test&password=secret1&device_token=d", "data.remember_token"),
            ("visitor", 20, "email=staff@example.test&password=zorvishek-staff&client=editor", "data.remember_token"),
            ("visitor", 14, "device_token=guest", "data.remember_token"),
            ("visitor", 4, "email=new@example.test", "success = True"),
            ("parent", 25, "", "data.children.1.courses.0.weeks.0.Lessons.5.games.4.game_data_id"),
            ("parent", 2, "name=phone&value=+7 900 123-45-67&method=edit", "success = True"),
            (
                "parent",
                26,
                "id=1&name=Оля&surname=&patronymic=&email=Parent@example.test&phone=&region_name=Казань&timezone=+03:00",
                "data.region_name = Казань"
            ),
            ("parent", 240, "showTutorial=1", "data.showTutorial = True"),
            ("parent", 23, "", "success = True"),
            ("parent", 33, "social_network=facebook&id=77&token=t", "social_network_id = 77"),
            ("visitor", 35, "social_network=facebook&id=77&token=t&device_token=test", "data.remember_token"),
            ("parent", 34, "social_network=facebook", "success = True"),
            (
                "parent",
                27,
                "name=Ваня&avatar=fox&birthday=2022-01-05&remind_about_lessons=1&platform=Android",
                "data.avatarId = 7 -> id"
            ),
            (
                "parent",
                28,
                "i_child_id=$id&name=Иван&avatar=bear&gender=male&birthday=2022-01-05&study_mode=Serial&remind_about_lessons=1&notification_days_of_week=1,7&notification_time_send=09:05",
                "data.is_sequential = 1"
            ),
            ("parent", 30, "current_child_id=$id", "data.courses.0.weeks.8.Lessons.5.is_test = 1"),
            ("parent", 31, "i_child_id=$id&age_group_id=1", "data.current_course_id.course_id = 1"),
            ("parent", 40, "main=0&course_id=101", "data.weeks.0.Lessons.2.additional_program_id = 101"),
            ("parent", 40, "main=1&course_id=1", "data.weeks.0.Lessons.0.game_data_id -> game_data_id"),
            ("parent", 41, "current_week=3&current_child_id=$id", "data.2.number = 3"),
            ("parent", 42, "child_id=$id&week=2", "data.5.week = 2"),
            ("parent", 43, "main=1&course_id=1&lesson_id=$game_data_id", "success = True"),
            ("parent", 73, "lesson_number=0&week=1&game_data_id=$game_data_id&child_id=$id", "data.video_played = 1"),
            (
                "parent",
                71,
                "lesson_number=0&game_number=4&status=16777473&game_data_id=$game_data_id&child_id=$id&successful_passing=1&description=x",
                "data.addTickets = True"
            ),
            ("parent", 72, "lesson_number=0&game_data_id=$game_data_id&child_id=$id", "data.is_completed = 1"),
            (
                "parent",
                70,
                "percent=80&number_of_tasks=5&number_of_correct=4&lesson_number=0&game_data_id=$game_data_id&child_id=$id",
                "data.percent = 80"
            ),
            (
                "parent",
                74,
                """{"weeks":[{"number":"1","lessons":[{"lesson_number":"0","game_data_id":"$game_data_id","child_id":"$id"}],"videos":[],"games":[{"lesson_number":"0","game_number":"1","status":"16777473","game_data_id":"$game_data_id","child_id":"$id","successful_passing":"1","description":null}],"tests":[]}]}""",
                "success = True"
            ),
            ("parent", 37, "tikets=40", "data = 50"),
            ("parent", 13, "spent_time=60", "success = True"),
            ("parent", 12, "", "success = True"),
            ("parent", 9, "", "firstLoginToday = 1"),
            ("parent", 10, "", "success = True"),
            ("parent", 101, "", "data.0.age_group_ids.0 = 1"),
            ("parent", 300, "", "data.0.id -> id"),
            ("parent", 301, "indoor_item_id=$id", "data.success = True"),
            ("parent", 305, "state_file=AAAA", "success = True"),
            ("parent", 304, "", "data = AAAA"),
            ("parent", 5, "subject=Вопрос&message=Где найти билеты?&category=Другое", "success = True"),
            ("parent", 6, "mark=5", "success = True"),
            ("parent", 246, "", "data.0.video"),
            ("parent", 248, "", "data.0.faq_paragraphs.title"),
            ("parent", 453, "", "data.0.game_data_ids.2"),
            ("parent", 454, "name=Мария", "data.0.name = Маша"),
            ("staff", 203, record, "data.id -> id"),
            ("staff", 205, $"game_data_id=$id&name=Кот&{record}&child_ids[0]=5&child_ids[1]=7", "success = True"),
            (
                "staff",
                204,
                $$"""{"data":[{"hash":"EmptyContentData","tag_names":"","meta_tag_names":"","binary_code":"{{text}}","length":"8","child_ids[0]":"5"}]}""",
                "success = True"
            ),
            (
                "staff",
                202,
                "strict_match=1&show_tags=0&tag_names=ЗВЕРИ,дом&meta_tag_names=TextureData",
                "data.0.name = Кот"
            ),
            ("staff", 199, "", "data.0.tag_name"),
            ("staff", 208, """{"game_data_ids":[$id],"hashes":["EmptyContentData"]}""", $"data.0.binary = {text}"),
            (
                "parent",
                210,
                $$"""{"game_data_ids":[$id,987654],"hashes":["{{Md5(text)}}","EmptyContentData"]}""",
                "data.1.success = False"
            ),
            ("staff", 232, "game_data_id=$id&reward_tickets=3&title=Игра", "success = True"),
            ("staff", 234, "game_data_id=$id&reward_tickets=4&title=Игра&_method=PUT", "success = True"),
            ("staff", 222, Lesson(isPublic: 0), "success = True"),
            ("staff", 228, "topic_id=9&age_group_id=1", "data.0.games.0.reward_tickets = 4"),
            ("staff", 228, "age_group_id=1&is_seasonal=1&is_test=1", "data.51.week = 52"),
            ("staff", 224, Lesson(isPublic: 1) + "&_method=PUT", "success = True"),
            ("staff", 220, "game_data_id=$id", "data.is_public = 1"),
            ("staff", 226, "game_data_id=$id&_method=delete", "success = True"),
            ("staff", 236, "game_data_id=$id&_method=delete", "success = True"),
            ("staff", 207, "game_data_id=$id", "success = True"),
            (
                "staff",
                1231,
                "name=Новая&description=&is_sequential=0&game_data_id=1600&short_description=&base64_code=AA&active=0&age_group_ids[0]=2",
                "data.id -> id"
            ),
            (
                "staff",
                1229,
                "id=$id&_method=PUT&name=Новая&description=&short_description=&is_sequential=0&game_data_id=1600&base64_code=BB&active=0&age_group_ids[0]=2",
                "success = True"
            ),
            ("staff", 229, "", "data.9.course_preview = BB"),
            ("staff", 1230, "id=$id&_method=DELETE", "success = True"),
            ("staff", 243, "title=Новая страница&game_data_id=1600", "data.title = Новая страница -> id"),
            ("staff", 244, "id=$id&title=Первый&position=1&game_data_id=1600&_method=PUT", "data.title = Первый"),
            ("staff", 245, "id=$id&_method=DELETE", "data.3.position = 4"),
            ("staff", 303, "tickets_count=7&inner_id=lamp", "data.success = True"),
            ("staff", 303, "tickets_count=9&inner_id=floor&id=0&name=Доски&remove=0", "success = True"),
            ("staff", 306, "", "data.0.tickets_count = 9"),
            ("staff", 450, "name=Фёдор&subname[0]=Федя&game_data_ids[0]=0", "success = True"),
            ("staff", 451, "name=Федюша&old_name=Фёдор&game_data_ids[0]=0", "success = True"),
            ("staff", 452, "name=Федюша", "success = True"),
            ("visitor", 36, $"token={{0}}&password=secret2&password_confirmation=secret2", "success = True"),
            ("parent", 24, "", "success = True"),
            ("staff", 46, "", "success = True"),
        ];

        var names = new Dictionary<string, string>();
        foreach (var (actor, key, form, expected) in table)
        {
            var filled = names.Aggregate(form, (text, name) => text.Replace("$" + name.Key, name.Value));
            if (key == 36)
                filled = string.Format(filled, TokenFromLetter(school));
            var reply = await actors[actor].Send(key, filled);

            var parts = expected.Split(" -> ");
            var check = parts[0].Split(" = ");
            var found = reply.At(check[0]);
            output.WriteLine($"{key} {filled} -> {reply.Status} {reply.Text[..Math.Min(reply.Text.Length, 300)]}");
            Assert.True(
                reply.Status == 200 && found is not null,
                $"Key {key}: {reply.Status}, no {check[0]}: {reply.Text}"
            );
            if (check.Length > 1)
                Assert.Equal(check[1], found.ToString());
            Assert.Null(reply.At("errors"));
            if (parts.Length > 1)
            {
                var parent = parts[0].Contains(" = ") ? "data." + parts[1] : check[0];
                names[parts[1]] = reply.At(parent)!.ToString()!;
            }
        }

        Assert.Equal(
            Endpoint.All.Select(endpoint => endpoint.Key).Order(),
            table.Select(row => row.Key).Distinct().Order()
        );
        Assert.All(table, row => Assert.NotEmpty(school.Log.Of(row.Key))); // the server knows them by the same numbers

        string Lesson(int isPublic) =>
            "game_data_id=$id&name=Счёт&description=&age_group_id=1&topic_id=9&number=40&additional_program_id="
            + $"&is_seasonal=0&is_test=0&is_additional=0&is_public={isPublic}&video=&icon=&games=[$id,$id,$id,$id,$id]&games_count=5"
            + "&minigame_previews[0]=0";
    }

    [Fact]
    public async Task NobodyElseGetsIn()
    {
        await using var school = await TestSchool.Open();
        var (visitor, parent) = (school.Visitor(), await school.Parent());
        foreach (var endpoint in Endpoint.All.Where(endpoint => endpoint.Authorize))
        {
            var form = endpoint.Key is 74 or 204 or 208 or 210
                ? """{"weeks":[],"data":[],"game_data_ids":[],"hashes":[]}"""
                : "";
            var refusal = await visitor.Send(endpoint.Key, form);
            Assert.Equal(
                (endpoint.Name, 401, "Unauthenticated"),
                (endpoint.Name, refusal.Status, refusal.At("message")?.ToString())
            );
            if (ForStaff.Contains(endpoint.Key))
                Assert.Equal((endpoint.Name, 403), (endpoint.Name, (await parent.Send(endpoint.Key, form)).Status));
        }
        Assert.Equal(403, (await visitor.Send(20, "email=parent@example.test&password=zorvishek")).Status);
    }

    private static string TokenFromLetter(TestSchool school)
    {
        var letters = Directory.GetFiles(Path.Combine(school.Folder, "mail")).Select(File.ReadAllText);
        return letters.Single(letter => letter.Contains("/password?")).Split("token=")[1].Trim();
    }

    internal static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
