using System.Text.Unicode;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>The rows of one table in a file that may be damaged.</summary>
internal static class StoredRows
{
    /// <summary>SQLite itself notices no damage in the midst of a text. Long ones are blobs and have a hash.</summary>
    public static bool HaveSoundTexts(SqliteConnection connection, string table)
    {
        using var command = connection.CreateCommand();
        command.CommandText = $"SELECT {string.Join(", ", Columns(connection, table, "type != 'BLOB'"))} FROM {table}";
        using var rows = command.ExecuteReader();
        while (rows.Read())
        {
            if (!HasSoundTexts(rows))
                return false;
        }
        return true;
    }

    /// <summary>
    /// Copies what can be read: a bad spot is reached from both ends, and an index may still hold rows that lie in it.
    /// </summary>
    public static void Copy(SqliteConnection from, SqliteConnection to, string table)
    {
        to.Execute($"DELETE FROM {table}");
        var columns = string.Join(", ", Columns(from, table, "true"));
        var key = string.Join(" DESC, ", Columns(from, table, "pk > 0 ORDER BY pk").DefaultIfEmpty("rowid"));
        if (Read(columns, "") || Read(columns, $"ORDER BY {key} DESC"))
            return;
        var indexes = from.Query<(string Name, string Columns)>(
            """
            SELECT i.name, group_concat(coalesce(c.name, @key)) FROM pragma_index_list(@table) i
            JOIN pragma_index_xinfo(i.name) c GROUP BY i.name ORDER BY count(*) DESC
            """,
            new { table, key }
        );
        foreach (var index in indexes.AsList())
            Read(index.Columns, $"INDEXED BY {index.Name}");

        bool Read(string columns, string way)
        {
            using var select = from.CreateCommand();
            select.CommandText = $"SELECT {columns} FROM {table} {way}";
            try
            {
                using var rows = select.ExecuteReader();
                using var insert = to.CreateCommand();
                var values = Enumerable.Range(0, rows.FieldCount).Select(i => $"@{i}").ToList();
                insert.CommandText = $"INSERT OR IGNORE INTO {table} ({columns}) VALUES ({string.Join(", ", values)})";
                insert.Parameters.AddRange(values.Select(name => new SqliteParameter { ParameterName = name }));
                while (rows.Read())
                {
                    for (var i = 0; i < rows.FieldCount; i++)
                        insert.Parameters[i].Value = rows.GetValue(i);
                    if (HasSoundTexts(rows))
                        insert.ExecuteNonQuery();
                }
                return true;
            }
            catch (SqliteException e) when (Rescue.IsDamage(e))
            {
                return false;
            }
        }
    }

    private static IEnumerable<string> Columns(SqliteConnection connection, string table, string which) =>
        connection.Query<string>($"SELECT name FROM pragma_table_info(@table) WHERE {which}", new { table });

    private static bool HasSoundTexts(SqliteDataReader row)
    {
        for (var i = 0; i < row.FieldCount; i++)
        {
            if (row.GetFieldType(i) != typeof(string) || row.IsDBNull(i))
                continue;
            var text = row.GetFieldValue<byte[]>(i);
            if (text.Contains((byte)0) || !Utf8.IsValid(text))
                return false;
        }
        return true;
    }
}
