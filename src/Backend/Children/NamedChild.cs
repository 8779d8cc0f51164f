using System.Globalization;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;

namespace Zorvishek.Backend.Children;

/// <summary>
/// Whose tickets, time or room a request is about, as a header tells: another child may be current by the time it arrives.
/// Who names nobody means the current one.
/// </summary>
public sealed record NamedChild(int? Id)
{
    public static ValueTask<NamedChild> BindAsync(HttpContext context) =>
        ValueTask.FromResult(
            new NamedChild(
                int.TryParse(context.Request.Headers["Child-Id"], CultureInfo.InvariantCulture, out var id) ? id : null
            )
        );

    public int Find(SqliteConnection connection, Caller caller) =>
        Id is { } id ? Pupils.Find(connection, caller, id).Id : caller.Child;
}
