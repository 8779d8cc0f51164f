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

    /// <summary>Before saves had ids, only a comparison with what the sample had brought could tell.</summary>
    [Fact]
    public void StaffsOldChangesAreMarkedAndNothingElse()
    {
        using var connection = new SqliteConnection("Data Source=:memory:");
        connection.Open();
        Schema.Current.After([1, 2, 3, 4, 10, 20, 21, 22]).Prepare(connection);
        connection.Execute(
            """
            INSERT INTO documents VALUES
                ('sample-rows', '{"additional/101":"{\u0022name\u0022:\u0022Зоопарк\u0022,\u0022description\u0022:\u0022\u0022,\u0022short_description\u0022:\u0022\u0022,\u0022is_sequential\u0022:0,\u0022game_data_id\u0022:7,\u0022age_group_ids\u0022:[1,2],\u0022active\u0022:1}","name/Маша":""}'),
                ('room-prices', '[{"Kind":"bed_1","Name":"Кровать","Price":20},{"Kind":"bed_2","Name":"Рыжая","Price":40}]');
            INSERT INTO additional_courses (id, name, game_data_id, age_group_ids, active) VALUES
                (101, 'Зоопарк', 7, '[1,2]', 1), (102, 'Своя', 7, '[1,2]', 1);
            INSERT INTO room_items (inner_id, name, tickets_count) VALUES ('bed_1', 'Кровать', 20), ('bed_2', 'Рыжая', 41)
            """
        );

        Schema.Current.Prepare(connection);

        Assert.Equal(
            ["102", "bed_2"],
            connection.Query<string>(
                "SELECT id FROM additional_courses WHERE save_id != '' UNION ALL SELECT inner_id FROM room_items WHERE save_id != ''"
            )
        );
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
