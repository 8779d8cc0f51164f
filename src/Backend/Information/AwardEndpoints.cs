using System.Globalization;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Children;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Information;

/// <summary>
/// A box of tickets for every day on which a child comes. A missed day costs nothing; after the last box the row
/// begins anew.
/// </summary>
public static class AwardEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Get(9, "/api/awards/days", Days);
        routes.Post(10, "/api/awards/take", Take);
    }

    /// <summary>The answer carries "firstLoginToday" at the top level, beside the envelope's members.</summary>
    private static IResult Days(Caller caller, Database database, TimeProvider time)
    {
        var rewards = Rewards(database);
        using var connection = database.Open();
        var row = Row(connection, caller.Child, rewards.Length, time);
        return Results.Json(
            new
            {
                success = true,
                message = "",
                data = rewards.Select(
                    (reward, index) =>
                        new
                        {
                            id = index + 1,
                            day = index + 1,
                            reward,
                            taked = index < row.Taken ? 1 : 0,
                            canttake = index == row.Taken && !row.TakenToday ? 1 : 0, // 1 is "may be taken", whatever its name says
                        }
                ),
                firstLoginToday = row.TakenToday ? 0 : 1,
            },
            Answer.Json
        );
    }

    private static IResult Take(Caller caller, Database database, TimeProvider time)
    {
        var rewards = Rewards(database);
        database.Write(connection =>
        {
            var child = caller.Child;
            var row = Row(connection, child, rewards.Length, time);
            if (row.TakenToday || rewards.Length == 0)
                throw new Refusal("Вы сегодня уже забирали награду!");
            // a box that was taken while the clock went ahead would be the last one until that day comes
            connection.Execute(
                """
                DELETE FROM child_bonuses WHERE child_id = @child AND date > @today;
                INSERT INTO child_bonuses (child_id, date, day) VALUES (@child, @today, @day)
                """,
                new
                {
                    child,
                    today = Today(time),
                    day = row.Taken + 1,
                }
            );
            ChildrenEndpoints.PayTickets(connection, child, rewards[row.Taken]);
        });
        return Answer.Ok();
    }

    private static (int Taken, bool TakenToday) Row(SqliteConnection connection, int child, int days, TimeProvider time)
    {
        var today = Today(time);
        var (date, day) = connection.QueryFirstOrDefault<(string?, int)>(
            "SELECT date, day FROM child_bonuses WHERE child_id = @child ORDER BY date = @today DESC, date DESC",
            new { child, today }
        );
        var takenToday = date == today;
        return (day >= days && !takenToday ? 0 : day, takenToday);
    }

    private static int[] Rewards(Database database) =>
        InformationEndpoints.Read(database, "awards").Deserialize<int[]>()!;

    private static string Today(TimeProvider time) =>
        time.GetLocalNow().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
}
