/*
 * Serves the routes through which staff search, store, change and delete content records and
 * through which clients fetch them in batches. Handlers that store or change records parse and
 * check the form with NewRecord.Read before they start a write; the SQL itself is in Records.
 * Search and Batch each read inside a deferred transaction, so that their several queries see one
 * state of the database. Batch is itself the result: its handlers only build it, and it reads and
 * sends the records when the framework calls ExecuteAsync.
 */
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Primitives;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Content;

/// <summary>The store of content records: lessons, games, pictures, sounds.</summary>
public static class ContentEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Get(199, "/api/content/tags", Tags);
        routes.Post(202, "/api/content/search", Search);
        routes.Post(203, "/api/content/store", Store);
        routes.Post(204, "/api/content/store-many", StoreMany);
        routes.Post(205, "/api/content/update", Update);
        routes.Post(207, "/api/content/delete", Delete);
        // Builds the same Batch as route 210 below; the two differ only in asking for Staff here
        // and for Caller there, so a change to Batch reaches both.
        routes.Post(
            208,
            "/api/content/editor/records",
            (Wanted wanted, Staff _, Database database, IDrawings pictures) => new Batch(wanted, database, pictures)
        );
        routes.Post(
            210,
            "/api/content/records",
            (Wanted wanted, Caller _, Database database, IDrawings pictures) => new Batch(wanted, database, pictures)
        );
    }

    private static IResult Tags(Staff _, Database database)
    {
        using var connection = database.Open();
        return Answer.Ok(
            connection
                .Query<(int Id, string Name)>("SELECT id, name FROM tags WHERE meta = 0 ORDER BY id")
                .Select(tag => new { id = tag.Id, tag_name = tag.Name })
        );
    }

    /// <summary>Strict: every tag must be there. Otherwise one of them is enough; meta tags always all count.</summary>
    private static IResult Search(Form form, Staff _, Database database)
    {
        // Folded drops duplicates, which the counting below needs: under strict matching "Cat,cat"
        // would otherwise ask for two matches from a single name.
        var tags = Folded(form["tag_names"]);
        var metaTags = Folded(form["meta_tag_names"]);
        using var connection = database.Open();
        using var snapshot = connection.BeginTransaction(deferred: true);
        // For the tags "a,b" needed is 2 when strict and Min(1, 2) = 1 when not. Without tags it
        // is 0, which any record meets, and without meta tags 0 = 0 holds as well, so an empty
        // search finds all records.
        var found = connection
            .Query<(int Id, string Name)>(
                """
                SELECT id, name FROM records WHERE
                (SELECT count(*) FROM record_tags JOIN tags t ON t.id = tag_id
                    WHERE record_id = records.id AND t.meta = 0 AND t.folded IN @tags) >= @needed
                AND (SELECT count(*) FROM record_tags JOIN tags t ON t.id = tag_id
                    WHERE record_id = records.id AND t.meta = 1 AND t.folded IN @metaTags) = @neededMeta
                ORDER BY id
                """,
                new
                {
                    tags,
                    metaTags,
                    needed = form["strict_match"] == "1" ? tags.Length : Math.Min(1, tags.Length),
                    neededMeta = metaTags.Length,
                }
            )
            .ToList();
        // Loads the tags of all records in one query instead of one query for each record found.
        // The lookup gives an empty sequence for a record without tags, so such a record needs no
        // special case.
        var tagsOf = connection
            .Query<(int Record, int Id, string Name, bool Meta)>(
                "SELECT record_id, id, name, meta FROM record_tags JOIN tags ON id = tag_id ORDER BY id"
            )
            .ToLookup(tag => tag.Record);
        // Both lists are in memory by now, so this lazy projection may still run after the
        // connection is closed.
        return Answer.Ok(found.Select(record => Info(record.Id, record.Name, tagsOf[record.Id])));
    }

    private static IResult Store(Form form, Staff _, Database database)
    {
        // Read before the write starts, so a damaged record is refused without touching the
        // database.
        var record = NewRecord.Read(form);
        return Answer.Ok(
            database.Write(connection =>
            {
                var id = Records.Add(connection, record);
                // The tags are read back instead of being taken from the form: their ids, and the
                // spelling under which an already known tag is kept, come from the tables that Add
                // has filled.
                return Info(
                    id,
                    record.Name,
                    connection.Query<(int, int, string, bool)>(
                        "SELECT record_id, id, name, meta FROM record_tags JOIN tags ON id = tag_id WHERE record_id = @id",
                        new { id }
                    )
                );
            })
        );
    }

    private static IResult StoreMany(Many many, Staff _, Database database)
    {
        // Each entry is turned into a Form so that it passes the same checks as a single record.
        // ToList makes all of them run here: one bad or null entry stops the request before the
        // first record is stored.
        var records = many
            .Data.Select(fields =>
                fields?.ToDictionary(f => f.Key, f => new StringValues(f.Value))
                ?? throw new InvalidDataException("A record without fields.")
            )
            .Select(fields => NewRecord.Read(new Form(new FormCollection(fields))))
            .ToList();
        database.Write(connection =>
        {
            foreach (var record in records)
                Records.Add(connection, record);
        });
        return Answer.Ok();
    }

    /// <summary>"hashes_before" tells which states of the record the change may follow.</summary>
    private static IResult Update(Form form, Staff _, Saves saves, IDrawings pictures)
    {
        var record = NewRecord.Read(form);
        var id = form.Number("game_data_id");
        // Without the field there is nothing to compare, and the change is made whatever the
        // record's present state.
        var before = form.Has("hashes_before") ? form["hashes_before"].Split(',') : null;
        saves.Carry(
            form,
            connection =>
            {
                var present = Records.HashOf(connection, id);
                // With hashes_before "a,b" and a new hash "c", a record that stands at a, b or c
                // may be written, while d is refused and sent back as the present hash. Accepting
                // c lets a request be repeated after it has already succeeded. A missing record
                // passes here, because Records.Update answers that case with NotFound.
                if (before is not null && present is not null && !before.Append(record.Hash).Contains(present))
                    throw Refusal.Outdated("hashes_before", present);
                Records.Update(connection, id, record);
                Records.KeepAsChanged(connection, id);
            }
        );
        pictures.DrawForStaff();
        return Answer.Ok();
    }

    private static IResult Delete(Form form, Staff _, Programmes programmes)
    {
        var id = form.Number("game_data_id");
        programmes.Change(connection =>
        {
            // Has to come before the DELETE: it throws while something still uses the record. The
            // DELETE's row count isn't looked at, so an id that is already gone gets a normal
            // answer.
            RecordUsers.RequireNone(connection, id);
            connection.Execute("DELETE FROM records WHERE id = @id", new { id });
            // The mark is kept in sample_records under the id, not in the deleted row. An id that
            // has no row there changes nothing and is no error.
            Records.KeepAsChanged(connection, id);
        });
        return Answer.Ok();
    }

    /// <summary>
    /// Must fold in the same way as Records.Tag does when it fills tags.folded; otherwise the
    /// search would miss tags that are there.
    /// </summary>
    private static string[] Folded(string tags) =>
        [.. NewRecord.Split(tags).Select(tag => tag.ToLowerInvariant()).Distinct()];

    /// <summary>
    /// Walks the tags twice, once for each kind, so callers pass rows that are already in memory
    /// rather than an open reader.
    /// </summary>
    private static object Info(int id, string name, IEnumerable<(int Record, int Id, string Name, bool Meta)> tags) =>
        new
        {
            id,
            name,
            game_data_tags = tags.Where(t => !t.Meta).Select(t => new { id = t.Id, tag_name = t.Name }),
            game_data_meta_tags = tags.Where(t => t.Meta).Select(t => new { id = t.Id, meta_tag_name = t.Name }),
        };

    /// <summary>
    /// The body of store-many. Entries are nullable because a JSON list can contain null; StoreMany
    /// refuses such an entry.
    /// </summary>
    private sealed record Many(IReadOnlyList<Dictionary<string, string>?> Data);
}

/// <summary>Ids with the hashes of the copies that the client holds, in parallel.</summary>
public sealed record Wanted(IReadOnlyList<int?> GameDataIds, IReadOnlyList<string> Hashes);

/// <summary>
/// Answers records straight from the file: a batch may hold 15 of several megabytes each. A record that the
/// client holds already comes without "binary"; even an empty one would replace its copy.
/// </summary>
public sealed class Batch(Wanted wanted, Database database, IDrawings pictures) : IResult
{
    /// <summary>
    /// Writes the JSON by hand, so that a record's text flows from the database into the response
    /// without being built up as one string. It needs no escaping, since Base64 has no character
    /// that JSON would have to escape. A missing record is told by "success":false in its own
    /// entry.
    /// </summary>
    public async Task ExecuteAsync(HttpContext context)
    {
        // Must come before the snapshot: a transaction that has begun to read would not see
        // records finished after that. Null ids are left out here.
        pictures.Draw(wanted.GameDataIds.OfType<int>());
        context.Response.ContentType = "application/json; charset=utf-8";
        await using var connection = database.Open();
        // A record that is replaced meanwhile is still read whole.
        await using var snapshot = connection.BeginTransaction(deferred: true);
        var cancel = context.RequestAborted;
        var body = context.Response.Body;

        var sent = new List<int>();
        await Write("{\"success\":true,\"message\":\"\",\"data\":[");
        for (var i = 0; i < wanted.GameDataIds.Count; i++)
        {
            // A null id is looked up as 0 instead of being skipped, so the answer keeps one entry
            // for each id asked for, in the same order.
            var id = wanted.GameDataIds[i] ?? 0;
            var hash = connection.QueryFirstOrDefault<string?>("SELECT hash FROM records WHERE id = @id", new { id });
            await Write(i == 0 ? "" : ",");
            await Write($"{{\"game_data_id\":{id},\"success\":{(hash is null ? "false" : "true")}");
            // When Hashes is shorter than the list of ids, the missing hash is null and differs
            // from any stored one. For ids 5 and 6 with a single hash, record 6 is therefore sent
            // whenever it exists.
            if (hash is not null && hash != wanted.Hashes.ElementAtOrDefault(i))
            {
                sent.Add(id);
                await Write(",\"binary\":\"");
                // SqliteBlob finds its row by rowid, so this works only as long as records.id is
                // the table's rowid. It is a stream, copied piece by piece.
                await using var data = new SqliteBlob(connection, "records", "data", id, readOnly: true);
                await data.CopyToAsync(body, cancel);
                await Write("\"");
            }
            await Write("}");
        }
        await Write("]}");
        // Reached only after the whole answer was written; a cancelled request throws earlier and
        // leaves these fields unset.
        var log = context.Features.Get<LoggedRequest>();
        log?.Take("game_data_ids", string.Join(',', wanted.GameDataIds));
        log?.Take("sent", string.Join(',', sent));

        ValueTask Write(string text) => body.WriteAsync(Encoding.UTF8.GetBytes(text), cancel);
    }
}
