using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// Carries over, row by row, what can still be read in a damaged file. A bad spot costs the rows that lie in it: those
/// before and behind are reached from both ends and, where the key is a number, in ever smaller pieces.
/// </summary>
internal sealed class Salvage(SqliteConnection damaged, SqliteConnection rescued)
{
    /// <summary>So often the search in one table may meet a bad spot. It takes less than a second.</summary>
    private const int Patience = 20_000;

    /// <summary>How far the search goes beyond the rows that were found: the lost ones may lie at the edge.</summary>
    private const long Reach = 5_000;

    private int _patience;

    /// <returns>The tables of which a part is lost.</returns>
    public List<string> CarryOver()
    {
        var incomplete = new List<string>();
        var lost = new LostRows(damaged, rescued);
        foreach (var table in Tables())
        {
            using var copy = new RowCopy(damaged, rescued, table);
            if (copy.Run(""))
                continue;
            incomplete.Add(table.Name);
            copy.Run("", fromTheEnd: true);
            _patience = Patience;
            Search(copy, table, "", depth: 0);
            if (table.Again(damaged) is { } second)
            {
                using var again = new RowCopy(damaged, rescued, second);
                again.Run("");
            }
            lost.Enter(table);
        }
        lost.CompleteChildren();
        KeepNumbers();
        return incomplete;
    }

    /// <summary>Those of removed accounts and children are never given again: a device may still remember them.</summary>
    private void KeepNumbers()
    {
        try
        {
            rescued.Execute(
                """
                INSERT INTO sqlite_sequence (name, seq)
                SELECT @Name, 0 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = @Name);
                UPDATE sqlite_sequence SET seq = max(seq, @Last) WHERE name = @Name
                """,
                damaged
                    .Query<(string Name, long Last)>("SELECT name, seq FROM sqlite_sequence")
                    .Select(row => new { row.Name, row.Last })
            );
        }
        catch (SqliteException e) when (Database.IsDamage(e)) { } // then they go on after the last that is there
    }

    /// <param name="within">Fixes the columns of the key before <paramref name="depth"/>.</param>
    private void Search(RowCopy copy, StoredTable table, string within, int depth)
    {
        if (table.Key.ElementAtOrDefault(depth) is not { IsNumber: true } column)
            return;
        var (first, last) = rescued.QuerySingle<(long?, long?)>(
            $"SELECT min({column.Name}), max({column.Name}) FROM {table.Name} WHERE {within} true"
        );
        if (first is not null || depth == 0)
            Split(Math.Max((first ?? 0) - Reach, 0), (last ?? 0) + Reach);

        void Split(long from, long to)
        {
            if (from > to || _patience < 0 || copy.Run($"{within} {column.Name} BETWEEN {from} AND {to} AND"))
                return;
            _patience--;
            if (from == to)
            {
                Search(copy, table, $"{within} {column.Name} = {from} AND", depth + 1);
                return;
            }
            var middle = from + (to - from) / 2;
            Split(from, middle);
            Split(middle + 1, to);
        }
    }

    /// <summary>Each after those that it refers to: a row is taken only if what it belongs to is there.</summary>
    private List<StoredTable> Tables()
    {
        var tables = rescued
            .Query<string>("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'")
            .Select(name => StoredTable.Of(rescued, name))
            .ToList();
        var ordered = new List<StoredTable>();
        while (tables.Find(table => table.Parents.All(parent => ordered.Exists(o => o.Name == parent))) is { } next)
        {
            ordered.Add(next);
            tables.Remove(next);
        }
        return ordered;
    }
}
