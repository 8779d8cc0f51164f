using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// The one SQLite file. Readers never wait; writers queue up here, since SQLite itself would make
/// them poll for the lock.
/// </summary>
public sealed class Database : IDisposable
{
    private const int Corrupt = 11;
    private const int NoDatabase = 26;

    private readonly string _connection;
    private readonly Lock _writing = new();

    static Database() => DefaultTypeMap.MatchNamesWithUnderscores = true;

    public Database(string path)
    {
        _connection = new SqliteConnectionStringBuilder { DataSource = path, ForeignKeys = true }.ToString();
        try
        {
            Prepare();
        }
        catch (SqliteException e) when (e.SqliteErrorCode is NoDatabase or Corrupt)
        {
            Dispose();
            SetAside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
            File.Move(path, SetAside);
            foreach (var companion in (string[])["-wal", "-shm"])
                File.Delete(path + companion); // belongs to the old file, and would spoil the new one
            Prepare();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Where a damaged file was kept at this start: a new and empty school has taken its place.</summary>
    public string? SetAside { get; }

    public SqliteConnection Open()
    {
        var connection = new SqliteConnection(_connection);
        connection.Open();
        return connection;
    }

    /// <summary>Everything that <paramref name="work"/> writes is stored, or nothing.</summary>
    public T Write<T>(Func<SqliteConnection, T> work)
    {
        lock (_writing)
        {
            using var connection = Open();
            using var transaction = connection.BeginTransaction();
            var result = work(connection);
            transaction.Commit();
            return result;
        }
    }

    public void Write(Action<SqliteConnection> work) =>
        Write<object?>(connection =>
        {
            work(connection);
            return null;
        });

    private void Prepare()
    {
        using var connection = Open();
        connection.Execute("PRAGMA journal_mode = WAL");
        Schema.Current.Prepare(connection);
        if (connection.ExecuteScalar<string>("PRAGMA quick_check(1)") is not "ok" and var damage)
            throw new SqliteException(damage, Corrupt);
    }

    /// <summary>Gives the file back, so that it can be moved or deleted.</summary>
    public void Dispose()
    {
        using var connection = new SqliteConnection(_connection);
        SqliteConnection.ClearPool(connection);
    }
}
