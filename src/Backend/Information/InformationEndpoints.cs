using System.Text.Json;
using Dapper;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Information;

/// <summary>Texts and lists that are answered as they stand, and what parents write back.</summary>
public static class InformationEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Get(3, "/api/info/regions", (Database database) => Document(database, "regions"));
        routes.Post(5, "/api/support/letter", SendLetter);
        routes.Post(6, "/api/support/rating", Rate);
        routes.Get(7, "/api/info/privacy-policy", (Database database) => Text(database, "privacy-policy"));
        routes.Get(8, "/api/info/licence", (Database database) => Text(database, "licence"));
        routes.Get(15, "/api/info/versions", (Database database) => Document(database, "versions"));
        routes.Get(44, "/api/age-groups", AgeGroups);
        routes.Get(246, "/api/info/instructions", Instructions);
        routes.Get(248, "/api/info/questions", (Caller _, Database database) => Document(database, "questions"));
    }

    /// <summary>An empty list where the programme brought none.</summary>
    internal static JsonElement Read(Database database, string name)
    {
        using var connection = database.Open();
        return JsonElement.Parse(
            connection.QueryFirstOrDefault<string?>("SELECT json FROM documents WHERE name = @name", new { name })
                ?? "[]"
        );
    }

    private static IResult Document(Database database, string name) => Answer.Ok(Read(database, name));

    private static IResult Instructions(Caller _, Database database, Links links) =>
        Answer.Ok(
            Read(database, "instructions")
                .EnumerateArray()
                .Select(instruction => new
                {
                    id = instruction.GetProperty("id").GetInt32(),
                    name = instruction.GetProperty("name").GetString(),
                    video = instruction.GetProperty("video").GetString() is { } video ? links.To(video) : null,
                    body = instruction.GetProperty("body").GetString(),
                    active = instruction.GetProperty("active").GetBoolean(),
                })
        );

    /// <summary>One of the program's screens reads "message", another "data".</summary>
    private static IResult Text(Database database, string name)
    {
        var text = Read(database, name) is { ValueKind: JsonValueKind.String } json ? json.GetString()! : "";
        return Answer.Ok(text, message: text);
    }

    private static IResult AgeGroups(Database database)
    {
        using var connection = database.Open();
        return Answer.Ok(
            connection
                .Query<(int Id, string Name, int From, int To, string Topics)>(
                    "SELECT id, name, starting_age, final_age, topics FROM age_groups ORDER BY id"
                )
                .Select(group => new
                {
                    id = group.Id,
                    name = group.Name,
                    startingAge = group.From,
                    finalAge = group.To,
                    topics = JsonElement.Parse(group.Topics),
                })
        );
    }

    private static IResult SendLetter(Form form, Caller caller, Database database, TimeProvider time)
    {
        foreach (var field in (string[])["subject", "message", "category"])
            Fields.Check(field, form[field]);
        database.Write(connection =>
            connection.Execute(
                """
                INSERT INTO letters (account_id, subject, message, category, sent_at)
                SELECT @AccountId, @subject, @message, @category, @now
                WHERE NOT EXISTS ( -- sent again because the answer was lost
                    SELECT 1 FROM (SELECT * FROM letters WHERE account_id = @AccountId ORDER BY id DESC LIMIT 1)
                    WHERE subject = @subject AND message = @message AND category = @category
                )
                """,
                new
                {
                    caller.AccountId,
                    subject = form["subject"],
                    message = form["message"],
                    category = form["category"],
                    now = Dates.Text(time.GetUtcNow()),
                }
            )
        );
        return Answer.Ok();
    }

    private static IResult Rate(Form form, Caller caller, Database database)
    {
        var mark = form.Number("mark");
        if (mark is < 1 or > 5)
            throw new Refusal("Оценка — от 1 до 5.", "mark");
        database.Write(connection =>
            connection.Execute("UPDATE accounts SET mark = @mark WHERE id = @AccountId", new { mark, caller.AccountId })
        );
        return Answer.Ok();
    }
}
