using System.Security.Cryptography;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Content;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Sample;

/// <summary>
/// After damage the sample gives anew all that is its own, under the ids that it had: children's results go by them. What
/// staff's lessons use stays as it could be read.
/// </summary>
internal static class SampleLosses
{
    /// <summary>Makes room for the sample's records. It has to be brought again in the same transaction.</summary>
    public static void MakeWay(SqliteConnection connection, DateTimeOffset now)
    {
        var broken = Broken(connection, CancellationToken.None);
        connection.Execute(
            """
            DELETE FROM records WHERE id IN (SELECT id FROM sample_records)
                AND (id NOT IN (SELECT value FROM json_each(@staffs)) OR id IN (SELECT value FROM json_each(@broken)));
            -- else one such text would spoil an answer that holds fifteen
            UPDATE records SET hash = '', data = '' WHERE id IN (SELECT value FROM json_each(@broken));
            -- a record that staff have removed is used by nothing
            UPDATE sample_records SET changed = 0 WHERE changed = 1 AND id NOT IN (SELECT id FROM records) AND id IN (
                SELECT id FROM lessons WHERE deleted_at IS NULL
                UNION SELECT game_id FROM lesson_games
                UNION SELECT value FROM records r, json_each(r.child_ids)
            );
            INSERT OR IGNORE INTO drawings (record_id, drawing)
            SELECT r.id, substr(key, length('drawing/') + 1) FROM records r JOIN sample_records s ON s.id = r.id
            WHERE hash = '' AND key LIKE 'drawing/%';
            INSERT OR IGNORE INTO games (id, title, reward_tickets, updated_at)
            SELECT id, name, @UsualReward, @now FROM records WHERE id IN (SELECT game_id FROM lesson_games)
            """,
            new
            {
                staffs = JsonSerializer.Serialize(StaffsWork.Records(connection)),
                broken = JsonSerializer.Serialize(broken),
                Game.UsualReward,
                now = Dates.Text(now),
            }
        );
    }

    /// <summary>A bad spot may lie within a long text, where only the record's hash tells.</summary>
    public static List<int> Broken(SqliteConnection connection, CancellationToken end)
    {
        var records = connection.Query<(int Id, string Hash)>(
            "SELECT id, hash FROM records WHERE hash NOT IN ('', @Empty)",
            new { NewRecord.Empty }
        );
        return [.. records.TakeWhile(_ => !end.IsCancellationRequested).Where(IsBroken).Select(record => record.Id)];

        bool IsBroken((int Id, string Hash) record)
        {
            using var data = new SqliteBlob(connection, "records", "data", record.Id, readOnly: true);
            return Convert.ToHexStringLower(MD5.HashData(data)) != record.Hash;
        }
    }
}
