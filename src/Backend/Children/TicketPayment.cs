using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Zorvishek.Backend.Children;

/// <summary>What the headers of a payment tell, so that it can be sent again when its answer was lost.</summary>
/// <param name="Child">Whom it pays, whoever is current by the time it arrives.</param>
public sealed record TicketPayment(int? Child, string Name)
{
    private const int LongestName = 64;

    public static ValueTask<TicketPayment> BindAsync(HttpContext context)
    {
        var headers = context.Request.Headers;
        var name = headers["Idempotency-Key"].ToString();
        return ValueTask.FromResult(
            new TicketPayment(
                int.TryParse(headers["Child-Id"], CultureInfo.InvariantCulture, out var child) ? child : null,
                name.Length <= LongestName ? name : throw new InvalidDataException("A payment's name is too long.")
            )
        );
    }

    /// <summary>One without a name always is.</summary>
    public bool IsNew(SqliteConnection connection, int child) =>
        Name == ""
        || connection.Execute(
            "INSERT INTO child_payments (child_id, name) VALUES (@child, @Name) ON CONFLICT DO NOTHING",
            new { child, Name }
        ) > 0;
}
