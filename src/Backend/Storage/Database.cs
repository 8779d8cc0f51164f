using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Storage;

/// <summary>
/// The one SQLite file. Readers never wait; writers queue up here, since SQLite itself would make
/// them poll for the lock.
/// </summary>
public sealed class Database : IDisposable
{
    private readonly string _connection;
    private readonly Lock _writing = new();

    public Database(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        _connection = new SqliteConnectionStringBuilder { DataSource = path, ForeignKeys = true }.ToString();

        using var connection = Open();
        connection.Execute("PRAGMA journal_mode = WAL");
        using var schema = new StreamReader(typeof(Database).Assembly.GetManifestResourceStream("schema.sql")!);
        connection.Execute(schema.ReadToEnd());
    }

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

    /// <summary>Gives the file back, so that it can be moved or deleted.</summary>
    public void Dispose()
    {
        using var connection = new SqliteConnection(_connection);
        SqliteConnection.ClearPool(connection);
    }
}
