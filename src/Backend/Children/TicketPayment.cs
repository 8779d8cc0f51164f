using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Children;

/// <summary>The name of a payment, as a header tells it: it can be sent again when its answer was lost.</summary>
public sealed record TicketPayment(string Name)
{
    private const int LongestName = 64;

    public static ValueTask<TicketPayment> BindAsync(HttpContext context)
    {
        var name = context.Request.Headers["Idempotency-Key"].ToString();
        return name.Length <= LongestName
            ? ValueTask.FromResult(new TicketPayment(name))
            : throw new InvalidDataException("A payment's name is too long.");
    }

    /// <summary>One without a name always is.</summary>
    public bool IsNew(SqliteConnection connection, int child) =>
        Name == ""
        || connection.Execute(
            "INSERT INTO child_payments (child_id, name) VALUES (@child, @Name) ON CONFLICT DO NOTHING",
            new { child, Name }
        ) > 0;
}
