using Dapper;
using Microsoft.Data.Sqlite;
using Xunit;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Tests;

/// <summary>What a family has lives on in every later version of the program.</summary>
public sealed class SchemaTests
{
    [Fact]
    public async Task TheFirstFamiliesFindAllThatTheyHad()
    {
        var folder = TestSchool.FirstSchool();
        await using var school = await LocalBackend.Start(new() { DataFolder = folder });

        var anna = await new TestClient(school.Address).SignIn("anna@example.test", "secret1");
        var child = (await anna.Send(25)).At("data.children.0")!.Value;
        Assert.Equal(
            ("Петя", 20, 2),
            (
                child.GetProperty("name").GetString(),
                child.GetProperty("tickets_count").GetInt32(),
                child.GetProperty("stars_count").GetInt32()
            )
        );
        var signedIn = new TestClient(school.Address) { Token = "an old sign-in" };
        Assert.Equal("AAEAAAD", (await signedIn.Send(304)).Data.GetString()); // the device goes on with its child
        await anna.Send(30, "current_child_id=3");
        Assert.Equal("12", (await anna.Send(300)).At("data.0.tickets_count").ToString()); // staff's price

        var lesson = (await anna.Send(42, "child_id=3&week=1")).At("data.0")!.Value;
        Assert.Equal("Кто живёт у бабушки", lesson.GetProperty("name").GetString());
        Assert.Equal("21256", lesson.GetProperty("games")[2].GetProperty("game_data_id").ToString());
        var won = await anna.Send(
            71,
            "lesson_number=0&game_number=2&status=16777473&successful_passing=1&game_data_id=21265&child_id=3"
        );
        Assert.Equal("True", won.At("data.addTickets").ToString());
        Assert.Equal("Наши звери", (await anna.Send(101)).At("data.0.name").ToString());
    }

    /// <summary>A change of a step that has landed would reach new files alone.</summary>
    [Fact]
    public void AnOldFileGetsTheFormOfANewOne()
    {
        using var old = new Database(Path.Combine(TestSchool.FirstSchool(), "school.db"));
        using var fresh = new Database(Path.Combine(TestSchool.NewFolder(), "school.db"));

        Assert.Equal(Form(fresh), Form(old));
        using var connection = old.Open();
        Assert.Empty(connection.Query("PRAGMA foreign_key_check"));

        static List<(string, string, string, string?)> Form(Database database)
        {
            using var connection = database.Open();
            return connection
                .Query<(string, string, string, string?)>(
                    """
                    SELECT t.name, c.name, c.type || c."notnull" || c.pk, c.dflt_value
                    FROM sqlite_master t JOIN pragma_table_info(t.name) c WHERE t.type = 'table'
                    UNION ALL SELECT name, tbl_name, type, sql FROM sqlite_master WHERE type != 'table'
                    ORDER BY 1, 2
                    """
                )
                .AsList();
        }
    }

    [Fact]
    public void AStepIsTakenWholeAndOnce()
    {
        using var connection = new SqliteConnection("Data Source=:memory:");
        connection.Open();
        const string first = "CREATE TABLE pets (name TEXT); INSERT INTO pets VALUES ('Мурка')";
        const string second = "ALTER TABLE pets ADD COLUMN age INTEGER";

        var brokenOff = new Schema([new(1, first), new(5, $"{second}; INSERT INTO nowhere VALUES (1)")]);
        Assert.Throws<SqliteException>(() => brokenOff.Prepare(connection));
        Assert.Equal(1, connection.ExecuteScalar<int>("SELECT count(*) FROM pragma_table_info('pets')"));

        for (var start = 0; start < 2; start++)
            new Schema([new(1, first), new(5, second)]).Prepare(connection);
        Assert.Equal(["Мурка"], connection.Query<string>("SELECT name FROM pets WHERE age IS NULL"));

        // written beside the other and landed later
        new Schema([new(1, first), new(3, "UPDATE pets SET age = 4"), new(5, second)]).Prepare(connection);
        Assert.Equal(4, connection.ExecuteScalar<int>("SELECT age FROM pets"));

        Assert.Throws<NewerSchoolException>(() => new Schema([new(1, first)]).Prepare(connection));
    }
}
