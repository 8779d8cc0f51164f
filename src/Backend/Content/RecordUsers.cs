/*
 * Stops the deletion of a content record that is still in use: RequireNone looks for one use among
 * lessons, tutorials and additional courses, and throws a Refusal that names it.
 * ContentEndpoints.Delete calls it just before its DELETE, on the same connection.
 */
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;

namespace Zorvishek.Backend.Content;

/// <summary>What children see must not lose its pictures and sounds.</summary>
internal static class RecordUsers
{
    /// <summary>Refuses, and names who still needs the record.</summary>
    public static void RequireNone(SqliteConnection connection, int id)
    {
        // One user is enough, hence LIMIT 1 over the whole union. The coalesce matters: in SQL a
        // text joined with NULL is NULL, so a game without a title would look like no user at all.
        var user = connection.QueryFirstOrDefault<string?>(
            """
            SELECT 'игра «' || coalesce(g.title, '') || '» урока «' || l.name || '»'
            FROM lesson_games lg
            JOIN lessons l ON l.id = lg.lesson_id AND l.deleted_at IS NULL
            LEFT JOIN games g ON g.id = lg.game_id
            LEFT JOIN records r ON r.id = lg.game_id
            WHERE lg.preview_id = @id OR EXISTS (SELECT 1 FROM json_each(r.child_ids) WHERE value = @id)
            UNION ALL
            SELECT 'урок «' || name || '»' FROM lessons WHERE icon = CAST(@id AS TEXT) AND deleted_at IS NULL
            UNION ALL
            SELECT 'обучающий экран «' || title || '»' FROM tutorials WHERE game_data_id = @id
            UNION ALL
            SELECT 'программа «' || name || '»' FROM additional_courses WHERE game_data_id = @id
            LIMIT 1
            """,
            new { id }
        );
        if (user is not null)
            throw new Refusal($"Удалить нельзя: запись ещё нужна. Её использует {user}.", "game_data_id");
    }
}
