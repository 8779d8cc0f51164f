using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Accounts;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Sample;

internal static class SampleAccounts
{
    public static void Bring(
        SqliteConnection connection,
        SampleAccount[] accounts,
        AgeGroup[] groups,
        TimeProvider time
    )
    {
        foreach (var account in accounts)
        {
            if (connection.ExecuteScalar<bool>("SELECT count(*) FROM accounts WHERE email = @Email", account))
                continue;
            var id = AccountEndpoints.Add(
                connection,
                account.Email,
                account.Name,
                Passwords.Hash(account.Password),
                null
            );
            connection.Execute(
                "UPDATE accounts SET is_staff = @IsStaff, email_verified = 1, region_name = 'Москва', timezone = '+03:00' WHERE id = @id",
                new { account.IsStaff, id }
            );
            foreach (var child in account.Children)
            {
                connection.Execute(
                    """
                    INSERT INTO children (account_id, name, avatar, birthday, age_group_id, starting_teaching)
                    VALUES (@id, @Name, @Avatar, @birthday, @group, @now)
                    """,
                    new
                    {
                        id,
                        child.Name,
                        child.Avatar,
                        birthday = time.GetLocalNow()
                            .AddYears(-child.Age)
                            .AddMonths(-3)
                            .ToString("yyyy-MM-dd", CultureInfo.InvariantCulture),
                        group = groups.First(group => group.FinalAge >= child.Age).Id,
                        now = Dates.Text(time.GetUtcNow()),
                    }
                );
            }
        }
    }
}
