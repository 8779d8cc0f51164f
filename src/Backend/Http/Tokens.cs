using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Http;

/// <summary>Random texts that stand for an account. Only their hashes are stored.</summary>
public static class Tokens
{
    public const string Session = "session";
    public const string Staff = "staff";
    public const string PasswordReset = "reset";
    public const string EmailConfirmation = "email";

    public static string New() => Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));

    public static string Hash(string token) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(token)));

    public static string Issue(
        SqliteConnection connection,
        int account,
        string kind,
        DateTimeOffset now,
        string device = ""
    )
    {
        var token = New();
        connection.Execute(
            """
            INSERT INTO tokens (hash, account_id, kind, device, created_at)
            VALUES (@hash, @account, @kind, @device, @now)
            """,
            new
            {
                hash = Hash(token),
                account,
                kind,
                device,
                now = Dates.Text(now),
            }
        );
        return token;
    }

    /// <summary>Takes back a token that came by letter; it serves once, and not for long.</summary>
    public static int Redeem(SqliteConnection connection, string token, string kind, DateTimeOffset now)
    {
        var account = connection.QueryFirstOrDefault<int?>(
            "DELETE FROM tokens WHERE hash = @hash AND kind = @kind AND created_at > @since RETURNING account_id",
            new
            {
                hash = Hash(token),
                kind,
                since = Dates.Text(now - TimeSpan.FromHours(24)),
            }
        );
        return account ?? throw new Refusal("Ссылка устарела. Запросите новое письмо.", "token");
    }

    /// <summary>What was sent to an old address must neither confirm the new one nor open the account.</summary>
    public static void RevokeLetters(SqliteConnection connection, int account) =>
        connection.Execute(
            "DELETE FROM tokens WHERE account_id = @account AND kind IN (@PasswordReset, @EmailConfirmation)",
            new
            {
                account,
                PasswordReset,
                EmailConfirmation,
            }
        );
}
