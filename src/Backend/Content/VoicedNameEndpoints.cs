/*
 * Keeps the names with their other forms and the ids of their sound records, lets staff edit them
 * and lets callers list or search them. Create and Update share Save, where an old name of null
 * means a new entry. All and Find share Read, which loads the whole table; Find then filters in
 * memory. Both lists of an entry are stored as JSON text, which Save writes and Read parses.
 */
using System.Text.Json;
using Dapper;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Content;

/// <summary>Children's names that the narrator can say.</summary>
public static class VoicedNameEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Post(450, "/api/editor/voiced-names/create", Create);
        routes.Post(451, "/api/editor/voiced-names/update", Update);
        routes.Post(452, "/api/editor/voiced-names/delete", Delete);
        routes.Get(453, "/api/voiced-names", All);
        routes.Post(454, "/api/voiced-names/find", Find);
    }

    private static IResult All(Caller _, Database database) => Answer.Ok(Read(database));

    /// <summary>A child called by one of the other forms is found as well, and "Алёна" under "Алена".</summary>
    private static IResult Find(Form form, Caller _, Database database)
    {
        // Both sides of the comparison go through Folded. In the descending order true comes
        // before false, so entries whose main name matches precede those found by another form;
        // within each group the order by name stays, as LINQ's sort is stable.
        var name = Folded(form["name"].Trim());
        return Answer.Ok(
            Read(database)
                .Where(entry => entry.Subname.Prepend(entry.Name).Any(form => Folded(form) == name))
                .OrderByDescending(entry => Folded(entry.Name) == name)
        );
    }

    /// <summary>
    /// Lower case comes first, so that the one Replace also catches a capital "Ё".
    /// </summary>
    private static string Folded(string name) => name.ToLowerInvariant().Replace('ё', 'е');

    private static IResult Create(Form form, Staff _, Database database) => Save(form, database, oldName: null);

    private static IResult Update(Form form, Staff _, Database database) => Save(form, database, form["old_name"]);

    private static IResult Save(Form form, Database database, string? oldName)
    {
        var name = form["name"].Trim();
        Fields.Check("name", name);
        var entry = new
        {
            name,
            oldName,
            subname = JsonSerializer.Serialize(form.List("subname"), Answer.Json),
            sounds = JsonSerializer.Serialize(form.Numbers("game_data_ids")),
            save = Saves.IdOf(form),
        };
        database.Write(connection =>
        {
            // Must precede the checks below: a repeated create would find the name it had stored
            // itself and be refused as a duplicate.
            if (connection.ExecuteScalar<bool>("SELECT count(*) FROM voiced_names WHERE save_id = @save", entry))
                return; // its answer got lost, and the client asks again
            // For a new entry oldName is null, and "name = NULL" matches no row in SQL, so
            // RequireLatest gets null.
            Saves.RequireLatest(
                form,
                connection.QueryFirstOrDefault<string?>("SELECT save_id FROM voiced_names WHERE name = @oldName", entry)
            );
            // An update that keeps its name skips this test, as it would meet its own row. For a
            // new entry oldName is null, so the test is made.
            if (
                name != oldName
                && connection.ExecuteScalar<bool>("SELECT count(*) FROM voiced_names WHERE name = @name", entry)
            )
                throw new Refusal("Такое имя уже есть.", "name");
            var saved = connection.Execute(
                oldName is null
                    ? """
                    INSERT INTO voiced_names (name, subname, game_data_ids, save_id)
                    VALUES (@name, @subname, @sounds, @save)
                    """
                    : """
                    UPDATE voiced_names SET name = @name, subname = @subname, game_data_ids = @sounds, save_id = @save
                    WHERE name = @oldName
                    """,
                entry
            );
            // Only an update gets here with 0 rows, when no entry has the old name; an insert
            // either adds its row or throws.
            if (saved == 0)
                throw Refusal.NotFound("Такого имени нет.");
        });
        return Answer.Ok();
    }

    /// <summary>
    /// A name that isn't there is no error, so the request can be repeated.
    /// </summary>
    private static IResult Delete(Form form, Staff _, Database database)
    {
        database.Write(connection =>
            connection.Execute("DELETE FROM voiced_names WHERE name = @name", new { name = form["name"] })
        );
        return Answer.Ok();
    }

    /// <summary>
    /// The list is filled before the connection is disposed, so callers can filter and sort it
    /// freely.
    /// </summary>
    private static List<VoicedName> Read(Database database)
    {
        using var connection = database.Open();
        return
        [
            .. connection
                .Query<(int Id, string Name, string Subname, string Sounds, string Save)>(
                    "SELECT id, name, subname, game_data_ids, save_id FROM voiced_names ORDER BY name"
                )
                .Select(row => new VoicedName(
                    row.Id,
                    row.Name,
                    JsonSerializer.Deserialize<string[]>(row.Subname)!,
                    JsonSerializer.Deserialize<int[]>(row.Sounds)!,
                    row.Save
                )),
        ];
    }

    private sealed record VoicedName(int Id, string Name, string[] Subname, int[] GameDataIds, string SaveId);
}
