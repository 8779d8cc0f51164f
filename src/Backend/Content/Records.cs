/*
 * Checks content records that arrive as forms and writes them together with their tags.
 * NewRecord.Read turns a form into a checked record; Records.Add and Records.Update store its row
 * and then call Tag, which creates missing tags and links them. The methods of Records work on the
 * caller's connection and open none themselves, so the caller decides which steps belong to one
 * write.
 */
using System.Text;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Content;

/// <summary>One content record as it is stored: the Base64 text of its objects, byte for byte.</summary>
public sealed record NewRecord(
    string Name,
    string Hash,
    byte[] Data,
    IReadOnlyList<int> ChildIds,
    IReadOnlyList<string> Tags,
    IReadOnlyList<string> MetaTags
)
{
    /// <summary>
    /// Base64 is pure ASCII, so these are the same bytes that Read would take from the same text.
    /// </summary>
    public static byte[] TextOf(GraphObject graph) => Encoding.ASCII.GetBytes(GraphWriter.ToBase64(graph));

    /// <summary>Refuses a text that was damaged on the way: nobody could read it again.</summary>
    public static NewRecord Read(Form form)
    {
        var (text, hash) = (form["binary_code"], form["hash"]);
        var data = Encoding.UTF8.GetBytes(text);
        // The text is answered inside JSON as it stands.
        if (text.Length == 0 || !text.All(c => char.IsAsciiLetterOrDigit(c) || c is '+' or '/' or '='))
            throw new Refusal("Запись повреждена: это не Base64.", "binary_code");
        // The hash is taken over the bytes of the Base64 text, not over what it decodes to.
        // RecordHash.Empty is accepted without comparison and stored as it came.
        if (hash != RecordHash.Empty && hash != RecordHash.Of(data))
            throw new Refusal("Запись повреждена: контрольная сумма не сходится.", "hash");
        return new NewRecord(
            form["name"],
            hash,
            data,
            form.Numbers("child_ids"),
            Split(form["tag_names"]),
            Split(form["meta_tag_names"])
        );
    }

    /// <summary>
    /// Blank entries vanish: "a, ,b" gives "a" and "b", and a text without names gives an empty
    /// array.
    /// </summary>
    internal static string[] Split(string tags) =>
        tags.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
}

public static class Records
{
    /// <summary>
    /// Without an id SQLite chooses one, and RETURNING brings it back for the tags; a given id is
    /// used as it is.
    /// </summary>
    public static int Add(SqliteConnection connection, NewRecord record, int? id = null)
    {
        var added = connection.ExecuteScalar<int>(
            "INSERT INTO records (id, name, hash, child_ids, data) VALUES (@id, @Name, @Hash, @children, @Data) RETURNING id",
            Columns(id, record)
        );
        Tag(connection, added, record);
        return added;
    }

    public static void Update(SqliteConnection connection, int id, NewRecord record)
    {
        var found = connection.Execute(
            "UPDATE records SET name = @Name, hash = @Hash, child_ids = @children, data = @Data WHERE id = @id",
            Columns(id, record)
        );
        // The row count is the test for existence, and it throws before any tag is touched.
        if (found == 0)
            throw Refusal.NotFound("Такой записи нет.");
        // Tag only adds links, so the old ones must go first, or tags missing from the new form
        // would stay.
        connection.Execute("DELETE FROM record_tags WHERE record_id = @id", new { id });
        connection.Execute("DELETE FROM drawings WHERE record_id = @id", new { id });
        Tag(connection, id, record);
    }

    /// <summary>None when there is no such record.</summary>
    public static string? HashOf(SqliteConnection connection, int id) =>
        connection.QueryFirstOrDefault<string?>("SELECT hash FROM records WHERE id = @id", new { id });

    /// <summary>Staff have written it: the sample's files don't replace it any more.</summary>
    public static void KeepAsChanged(SqliteConnection connection, int id) =>
        connection.Execute("UPDATE sample_records SET changed = 1 WHERE id = @id", new { id });

    /// <summary>
    /// Child ids are stored as a JSON array such as [3,7], the form that json_each takes apart in
    /// RecordUsers and StaffsWork.
    /// </summary>
    private static object Columns(int? id, NewRecord record) =>
        new
        {
            id,
            record.Name,
            record.Hash,
            children = JsonSerializer.Serialize(record.ChildIds),
            record.Data,
        };

    /// <summary>All in one call: a new school stores ten thousand records at its first start.</summary>
    private static void Tag(SqliteConnection connection, int id, NewRecord record)
    {
        // Each tag becomes three texts: the tag "Cat" and the meta tag "Old" give
        // [["Cat","cat","0"],["Old","old","1"]]. Since the flag travels as text, the SQL casts it
        // back to a number.
        var tags = record
            .Tags.Select(name => (name, meta: 0))
            .Concat(record.MetaTags.Select(name => (name, meta: 1)))
            .Select(tag => new[] { tag.name, tag.name.ToLowerInvariant(), $"{tag.meta}" });
        // The order counts: the second statement finds tags by folded name and kind, so the first
        // must have created them. A known tag in another spelling is reused under its stored name.
        // SQLite needs "WHERE true" to tell ON CONFLICT from a join's ON, and its CROSS JOIN keeps
        // the short JSON list as the outer loop.
        connection.Execute(
            """
            INSERT INTO tags (name, folded, meta)
            SELECT value ->> 0, value ->> 1, CAST(value ->> 2 AS INTEGER) FROM json_each(@tags) WHERE true
            ON CONFLICT DO NOTHING;
            INSERT INTO record_tags (record_id, tag_id)
            SELECT @id, tags.id FROM json_each(@tags) CROSS JOIN tags
            WHERE folded = value ->> 1 AND meta = CAST(value ->> 2 AS INTEGER) ON CONFLICT DO NOTHING
            """,
            new { id, tags = JsonSerializer.Serialize(tags) }
        );
    }
}
