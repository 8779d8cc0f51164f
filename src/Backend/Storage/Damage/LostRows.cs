using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// Rows whose own place is lost, as far as an index of their table still names them: a family keeps what hangs on its
/// account and its children, and gives the rest anew.
/// </summary>
internal sealed class LostRows(SqliteConnection damaged, SqliteConnection rescued)
{
    /// <summary>What an index holds of each row, and the values of columns that have no other.</summary>
    private static readonly Dictionary<string, (string Known, Dictionary<string, string> Values)> s_tables = new()
    {
        // without a password: the parent asks for a new one
        ["accounts"] = (
            "SELECT id, email FROM accounts INDEXED BY sqlite_autoindex_accounts_1",
            new() { ["referral_code"] = "lower(hex(randomblob(5)))" }
        ),
        ["children"] = (
            "SELECT id, account_id FROM children INDEXED BY children_by_account",
            new()
            {
                ["name"] = "'Ученик'",
                ["avatar"] = "1",
                ["birthday"] = "date('now', '-4 years')",
                ["age_group_id"] = "2",
                ["course_id"] = "2",
                ["starting_teaching"] = "datetime('now')",
            }
        ),
        // of a lesson that staff have changed; the others are entered again. A game's first picture is the one on its tile.
        ["lesson_games"] = (
            "SELECT lesson_id, position, game_id FROM lesson_games INDEXED BY lesson_games_by_game",
            new()
            {
                ["preview_id"] =
                    "coalesce((SELECT child_ids ->> 0 FROM records WHERE id = @game_id AND json_valid(child_ids)), 0)",
            }
        ),
        // its name and price come with the sample
        ["room_items"] = (
            "SELECT id, inner_id FROM room_items INDEXED BY sqlite_autoindex_room_items_1",
            new() { ["name"] = "''", ["tickets_count"] = "0" }
        ),
        // perhaps staff have changed it: then it must stay as it is
        ["sample_records"] = (
            "SELECT key, id FROM sample_records INDEXED BY sample_records_by_id",
            new() { ["changed"] = "1" }
        ),
    };

    private readonly List<long> _children = [];

    public void Enter(StoredTable table)
    {
        if (!s_tables.TryGetValue(table.Name, out var row))
            return;
        try
        {
            foreach (IDictionary<string, object> known in damaged.Query(row.Known, buffered: false))
            {
                var values = row.Values.Where(value => table.Columns.Contains(value.Key)).ToList();
                var columns = known.Keys.Concat(values.Select(value => value.Key));
                var entered = Enter(
                    $"INSERT OR IGNORE INTO {table.Name} ({string.Join(", ", columns)}) "
                        + $"VALUES (@{string.Join(", @", known.Keys)}, {string.Join(", ", values.Select(v => v.Value))})",
                    known
                );
                if (entered && table.Name == "children")
                    _children.Add((long)known["id"]);
            }
        }
        catch (SqliteException e) when (Database.IsDamage(e)) { } // the index has its own bad spots
        if (table.Name == "accounts")
            EnterGuests();
    }

    /// <summary>A child's group and tickets follow from what it has done.</summary>
    public void CompleteChildren()
    {
        var children = _children.ConvertAll(id => new { id });
        rescued.Execute(
            """
            UPDATE children SET
                age_group_id = coalesce(
                    (SELECT age_group_id FROM child_games g JOIN lessons l ON l.id = g.lesson_id
                    WHERE child_id = children.id AND additional_program_id IS NULL ORDER BY l.id DESC), age_group_id),
                earned_tickets = coalesce(
                    (SELECT sum(reward_tickets) FROM child_games JOIN games ON id = game_id
                    WHERE child_id = children.id AND rewarded = 1), 0)
            WHERE id = @id;
            UPDATE children SET tickets_count = max(0, earned_tickets - coalesce(
                (SELECT sum(count * tickets_count) FROM child_purchases JOIN room_items i ON i.id = item_id
                WHERE child_id = children.id), 0))
            WHERE id = @id
            """,
            children
        );
        if (StoredTable.Of(rescued, "children").Columns.Contains("course_id")) // as the first families' files have it
            rescued.Execute("UPDATE children SET course_id = age_group_id WHERE id = @id", children);
    }

    private bool Enter(string row, object known)
    {
        try
        {
            return rescued.Execute(row, known) > 0;
        }
        catch (SqliteException e) when (e.SqliteErrorCode == RowCopy.Constraint)
        {
            return false; // what it belongs to is lost, too
        }
    }

    /// <summary>
    /// Nobody knows their address any more, but a device may still be signed in. Such a family goes on as a guest's, and can
    /// name an address.
    /// </summary>
    private void EnterGuests()
    {
        try
        {
            rescued.Execute(
                """
                INSERT OR IGNORE INTO accounts (id, email, referral_code)
                VALUES (@id, 'guest-' || lower(hex(randomblob(16))) || '@example.invalid', lower(hex(randomblob(5))))
                """,
                damaged.Query<int>("SELECT DISTINCT account_id FROM children").Select(id => new { id })
            );
        }
        catch (SqliteException e) when (Database.IsDamage(e)) { } // without its children nothing hangs on it
    }
}
