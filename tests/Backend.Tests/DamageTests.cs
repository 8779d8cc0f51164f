using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Xunit;

namespace Zorvishek.Backend.Tests;

/// <summary>A disk's bad spot costs what lies in it, not the school.</summary>
public sealed class DamageTests
{
    private const int Page = 4096;

    /// <param name="text">What the bad spot begins with: the first page, the accounts, the children, a lesson's games.</param>
    [Theory]
    [InlineData("SQLite format 3", 1)]
    [InlineData("SQLite format 3", 5)] // all accounts as well
    [InlineData("SQLite format 3", 1, true)]
    [InlineData("anna@example.test", 1)]
    [InlineData("Петя", 1)]
    [InlineData("Разложи по местам", 1)]
    public async Task AFamilyGoesOnAfterABadSpot(string text, int pages, bool othersHaveLeft = false)
    {
        var folder = await TestSchool.CopySample();
        var path = Path.Combine(folder, "school.db");
        string? token;
        await using (var school = await LocalBackend.Start(new() { DataFolder = folder }))
        {
            var anna = new TestClient(school.Address);
            var account = await anna.Send(
                22,
                "email=anna@example.test&password=secret1&password_confirmation=secret1&name=Анна&device_token=a"
            );
            token = anna.Token = account.Data.GetProperty("remember_token").GetString();
            var child = await anna.Send(27, "name=Петя&avatar=cat&birthday=2022-01-05&remind_about_lessons=0");
            await anna.Send(30, $"current_child_id={child.Data.GetProperty("id")}");
            await Win(anna, game: 0);
            await anna.Send(305, "state_file=AAEAAAD");
            var staff = await new TestClient(school.Address).SignIn("staff@example.test", "zorvishek-staff", key: 20);
            await staff.Send(303, "id=1&inner_id=bed_1&name=Кроватка&tickets_count=12");
            if (othersHaveLeft) // which moves everything within the file
                await (await new TestClient(school.Address).SignIn("parent@example.test", "zorvishek")).Send(46);
        }
        Break(path, text, pages);

        await using (var school = await LocalBackend.Start(new() { DataFolder = folder }))
        {
            Assert.True(File.Exists(school.DamagedFile));
            var anna = new TestClient(school.Address) { Token = token };
            var child = (await anna.Send(25)).At("data.children.0")!.Value;
            Assert.Equal(
                ("Петя", 1, 5),
                (
                    child.GetProperty("name").GetString(),
                    child.GetProperty("stars_count").GetInt32(),
                    child.GetProperty("tickets_count").GetInt32()
                )
            );
            Assert.Equal("AAEAAAD", (await anna.Send(304)).Data.GetString()); // the device goes on with its child
            Assert.Equal("Кроватка", (await anna.Send(300)).At("data.0.name").ToString());
            await Win(anna, game: 1);
        }
        using var connection = new SqliteConnection($"Data Source={path};Pooling=False");
        Assert.Equal("ok", connection.ExecuteScalar<string>("PRAGMA integrity_check"));
        Assert.Empty(connection.Query("PRAGMA foreign_key_check"));
    }

    [Fact]
    public async Task StaffsLessonKeepsItsGames()
    {
        var folder = await TestSchool.CopySample();
        var path = Path.Combine(folder, "school.db");
        using var connection = new SqliteConnection($"Data Source={path};Pooling=False");
        var lesson = connection.ExecuteScalar<int>("SELECT min(lesson_id) FROM lesson_games");
        connection.Execute("UPDATE sample_records SET changed = 1 WHERE id = @lesson", new { lesson });
        var games = Games();
        connection.Close();
        Break(path, "lesson_games");

        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        Assert.Equal(games, Games());

        List<(int, int, int)> Games() =>
            connection
                .Query<(int, int, int)>(
                    "SELECT position, game_id, preview_id FROM lesson_games WHERE lesson_id = @lesson",
                    new { lesson }
                )
                .AsList();
    }

    [Theory]
    [InlineData("accounts")]
    [InlineData("children")]
    [InlineData("rooms")]
    [InlineData("child_games")]
    [InlineData("child_lessons")]
    [InlineData("child_courses")]
    [InlineData("child_purchases")]
    public async Task AChildKeepsWhatItHasDone(string lost)
    {
        var folder = await TestSchool.CopySample();
        var path = Path.Combine(folder, "school.db");
        string[] before;
        await using (var school = await LocalBackend.Start(new() { DataFolder = folder }))
        {
            var parent = await Parent(school);
            await Win(parent, game: 0);
            await Win(parent, game: 1);
            var lesson = (await parent.Send(42, "child_id=1&week=1")).At("data.0.id");
            await parent.Send(73, $"child_id=1&game_data_id={lesson}");
            await parent.Send(37, "tikets=1000");
            await parent.Send(301, "indoor_item_id=1");
            await parent.Send(305, "state_file=AAEAAAD");
            await parent.Send(41, "current_child_id=1&current_week=2");
            before = await Tell(parent);
        }
        Break(path, lost);

        await using (var school = await LocalBackend.Start(new() { DataFolder = folder }))
            Assert.Equal(before, await Tell(await Parent(school)));

        static async Task<TestClient> Parent(LocalBackend school)
        {
            var parent = await new TestClient(school.Address).SignIn("parent@example.test", "zorvishek");
            await parent.Send(30, "current_child_id=1");
            return parent;
        }

        static async Task<string[]> Tell(TestClient parent)
        {
            var child = (await parent.Send(25)).At("data.children.0")!.Value;
            var lesson = (await parent.Send(42, "child_id=1&week=1")).At("data.0")!.Value;
            return
            [
                $"{child.GetProperty("name")} {child.GetProperty("stars_count")} {child.GetProperty("tickets_count")}",
                $"{child.GetProperty("courses")[0].GetProperty("current_week")}",
                $"{lesson.GetProperty("games_completed")} {lesson.GetProperty("games_reward_taken")}",
                $"{lesson.GetProperty("video_played")}",
                (await parent.Send(300)).At("data.0.count").ToString()!,
                (await parent.Send(304)).Text,
            ];
        }
    }

    /// <summary>Games that can't be entered without their lesson must not keep the school closed.</summary>
    [Fact]
    public async Task ALessonIsLostTogetherWithItsGames()
    {
        var folder = await TestSchool.CopySample();
        Break(Path.Combine(folder, "school.db"), "lessons");
        Break(Path.Combine(folder, "school.db"), "lesson_games");

        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        var parent = await new TestClient(school.Address).SignIn("parent@example.test", "zorvishek");
        await Win(parent, game: 0);
    }

    /// <summary>At the first start after an update.</summary>
    [Theory]
    [InlineData("sqlite_master", "Петя")]
    [InlineData("accounts", "Петя")]
    [InlineData("children", "Ученик")]
    [InlineData("child_games", "Петя")]
    public async Task TheFirstFamiliesFileIsSavedToo(string lost, string name)
    {
        var folder = TestSchool.FirstSchool();
        Break(Path.Combine(folder, "school.db"), lost);

        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        var signedIn = new TestClient(school.Address) { Token = "an old sign-in" };
        Assert.Equal(name, (await signedIn.Send(30, "current_child_id=3")).At("data.name").ToString());
        Assert.Equal("AAEAAAD", (await signedIn.Send(304)).Data.GetString());
    }

    /// <summary>Killed when all was saved, and the damaged file still in its place.</summary>
    [Fact]
    public async Task ARescueThatWasBrokenOffIsFinished()
    {
        var folder = TestSchool.FirstSchool();
        var path = Path.Combine(folder, "school.db");
        File.Move(path, path + ".damaged-1.rescued");
        File.WriteAllText(path, "damaged");
        File.WriteAllText(path + "-wal", "its log");

        await using var school = await LocalBackend.Start(new() { DataFolder = folder, SampleFolder = "" });

        await new TestClient(school.Address).SignIn("anna@example.test", "secret1");
        Assert.Equal("damaged", File.ReadAllText(school.DamagedFile!));
        Assert.Equal("its log", File.ReadAllText(school.DamagedFile + "-wal"));
    }

    /// <summary>So a lost page reads that ended a long text, or a sector within a short one. SQLite sees no damage there.</summary>
    [Theory]
    [InlineData("additional_courses SET age_group_ids = CAST(zeroblob(9) AS TEXT)", "Маша")]
    [InlineData("additional_courses SET age_group_ids = CAST(x'5B31FF' AS TEXT)", "Маша")]
    [InlineData("children SET starting_teaching = CAST(zeroblob(19) AS TEXT)", "Ученик")]
    public async Task AFamilyGoesOnWithABrokenText(string damage, string name)
    {
        var folder = await TestSchool.CopySample();
        using (var connection = new SqliteConnection($"Data Source={folder}/school.db;Pooling=False"))
            connection.Execute("UPDATE " + damage);

        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        var parent = await new TestClient(school.Address).SignIn("parent@example.test", "zorvishek");
        Assert.Equal(name, (await parent.Send(25)).At("data.children.0.name").ToString());
        Assert.NotEqual(0, (await parent.Send(30, "current_child_id=1")).At("data.courses")!.Value.GetArrayLength());
    }

    /// <summary>Else the child would get no ticket any more: SQLite refuses to change a row that its index does not know.</summary>
    [Fact]
    public async Task ATextIsBrokenInAnIndexAlone()
    {
        var folder = await TestSchool.CopySample();
        var path = Path.Combine(folder, "school.db");
        var page = PageOf(path, "children_again") * Page;
        var place = File.ReadAllBytes(path).AsSpan((int)page, Page).IndexOf("Маша"u8);
        using (var file = File.OpenWrite(path))
        {
            file.Position = page + place;
            file.Write("Даша"u8);
        }

        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        var parent = await new TestClient(school.Address).SignIn("parent@example.test", "zorvishek");
        await Win(parent, game: 0);
        Assert.Equal("Маша", (await parent.Send(25)).At("data.children.0.name").ToString());
    }

    /// <summary>A refusal would sign the family out; after a failure it goes on with what is on the device.</summary>
    [Fact]
    public async Task ATextThatBreaksWhileTheSchoolIsOpenIsItsOwnFault()
    {
        await using var school = await TestSchool.Open();
        var parent = await school.Parent();
        using (var connection = new SqliteConnection($"Data Source={school.Folder}/school.db;Pooling=False"))
            connection.Execute("UPDATE additional_courses SET age_group_ids = ''; PRAGMA user_version = 1000");

        Assert.Equal(500, (await parent.Send(25)).Status);
    }

    /// <summary>SQLite itself sees no damage in the midst of a text.</summary>
    [Fact]
    public async Task ABrokenPictureIsBroughtAnew()
    {
        var folder = await TestSchool.CopySample();
        var path = Path.Combine(folder, "school.db");
        using var connection = new SqliteConnection($"Data Source={path};Pooling=False");
        var (picture, hash) = connection.QuerySingle<(int, string)>(
            "SELECT r.id, hash FROM records r JOIN sample_records s ON s.id = r.id WHERE key LIKE 'picture/%' LIMIT 1"
        );
        connection.Execute("UPDATE records SET data = zeroblob(length(data)) WHERE id = @picture", new { picture });

        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        while (
            connection.ExecuteScalar<string>(
                "SELECT hash FROM records WHERE id = @picture AND CAST(substr(data, 1, 3) AS TEXT) = 'AAE'",
                new { picture }
            ) != hash
        )
            await Task.Delay(50, TestContext.Current.CancellationToken);
    }

    private static async Task Win(TestClient parent, int game)
    {
        var child = (await parent.Send(25)).At("data.children.0.id")!.Value;
        var lesson = (await parent.Send(42, $"child_id={child}&week=1")).At("data.0.id")!.Value;
        var won = await parent.Send(
            71,
            $"lesson_number=0&game_number={game}&status=16777473&successful_passing=1&game_data_id={lesson}&child_id={child}"
        );
        Assert.Equal("True", won.At("data.addTickets").ToString());
    }

    private static void Break(string path, string table) => Break(path, PageOf(path, table) * Page, pages: 1);

    /// <summary>Where a table or an index begins, from 0.</summary>
    private static long PageOf(string path, string table)
    {
        using var connection = new SqliteConnection($"Data Source={path};Pooling=False");
        return connection.ExecuteScalar<long>(
            "SELECT rootpage - 1 FROM sqlite_master WHERE name = @table UNION SELECT 0 WHERE @table = 'sqlite_master'",
            new { table }
        );
    }

    private static void Break(string path, string text, int pages)
    {
        var place = File.ReadAllBytes(path).AsSpan().IndexOf(Encoding.UTF8.GetBytes(text));
        Break(path, place / Page * Page, pages);
    }

    private static void Break(string path, long place, int pages)
    {
        using var file = File.OpenWrite(path);
        file.Position = place;
        var rubbish = new byte[pages * Page];
        new Random(1).NextBytes(rubbish);
        file.Write(rubbish);
    }
}
