using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Content;

/// <summary>What staff have written or changed, and all that it uses: no later sample may take it away.</summary>
internal static class StaffsWork
{
    /// <summary>
    /// The ids of such records. A lesson belongs to them with all its games as soon as one of these is staff's: they saw it as
    /// a whole.
    /// </summary>
    public static HashSet<int> Records(SqliteConnection connection) =>
        connection
            .Query<int>(
                """
                WITH RECURSIVE own (id) AS MATERIALIZED (
                    SELECT id FROM records WHERE id NOT IN (SELECT id FROM sample_records WHERE changed = 0)
                ),
                used (id) AS (
                    SELECT id FROM own
                    UNION SELECT lesson_id FROM lesson_games WHERE game_id IN own
                    UNION SELECT game_data_id FROM additional_courses
                    UNION SELECT game_data_id FROM tutorials
                    UNION SELECT child.value FROM used JOIN records r ON r.id = used.id, json_each(r.child_ids) child
                )
                SELECT id FROM used
                """
            )
            .ToHashSet();
}
