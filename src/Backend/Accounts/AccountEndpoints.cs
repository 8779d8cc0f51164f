using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Accounts;

/// <summary>Ways in and out: sign-in, registration, forgotten passwords, sign-out.</summary>
public static class AccountEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Post(1, "/api/account/validate", Validate);
        routes.Post(4, "/api/account/password/forgotten", SendPassword);
        routes.Post(14, "/api/account/login/guest", LoginGuest);
        routes.Post(20, "/api/account/login/staff", LoginStaff);
        routes.Post(21, "/api/account/login", Login);
        routes.Post(22, "/api/account/register", Register);
        routes.Post(24, "/api/account/logout", Logout);
        routes.Post(35, "/api/account/login/social", LoginSocial);
        routes.Post(36, "/api/account/password/reset", ResetPassword);
        routes.Post(46, "/api/account/remove", Remove);
    }

    private static IResult Validate(Form form, Database database)
    {
        var (field, value) = (form["name"], form["value"]);
        Fields.Check(field, value);
        if (field == "email" && form["method"] == "registr")
        {
            using var connection = database.Open();
            RequireFree(connection, value.ToLowerInvariant());
        }
        return Answer.Ok();
    }

    private static IResult Login(Form form, Database database, TimeProvider time) =>
        SignIn(form, database, time, staff: false);

    private static IResult LoginStaff(Form form, Database database, TimeProvider time) =>
        SignIn(form, database, time, staff: true);

    private static IResult SignIn(Form form, Database database, TimeProvider time, bool staff)
    {
        var email = form["email"].ToLowerInvariant();
        using var connection = database.Open();
        var (id, password, isStaff) = connection.QueryFirstOrDefault<(int, string?, bool)>(
            "SELECT id, password, is_staff FROM accounts WHERE email = @email",
            new { email }
        );
        if (!Passwords.Match(form["password"], password))
            throw new Refusal("Неверная почта или пароль.", "email");
        if (staff && !isStaff)
            throw Refusal.Forbidden("Этот вход только для сотрудников школы.");

        return Open(form, database, time, id, staff ? Tokens.Staff : Tokens.Session);
    }

    private static IResult Register(Form form, Database database, TimeProvider time)
    {
        var email = form["email"].ToLowerInvariant();
        Fields.Check("email", email);
        Fields.Check("password", form["password"]);
        Fields.Check("name", form["name"]);
        if (form["password"] != form["password_confirmation"])
            throw new Refusal("Пароли не совпадают.", "password_confirmation");

        var password = Passwords.Hash(form["password"]);
        var (id, token) = database.Write(connection =>
        {
            RequireFree(connection, email);
            var id = Add(connection, email, form["name"].Trim(), password, null);
            connection.Execute(
                "UPDATE accounts SET region_name = @region, timezone = @zone WHERE id = @id",
                new
                {
                    region = form["region_name"],
                    zone = form["timezone"],
                    id,
                }
            );
            return (id, Tokens.Issue(connection, id, Tokens.Session, time.GetUtcNow(), Device(form)));
        });
        return Answer.Ok(
            new
            {
                id,
                remember_token = token,
                uid_token = Tokens.New(),
                verified_token = "",
                showTutorial = false, // whether the parent has seen it
                test_account = false,
            }
        );
    }

    /// <summary>The same device comes back to the same guest account, or the child's work were lost.</summary>
    private static IResult LoginGuest(Form form, Database database, TimeProvider time)
    {
        var device = Device(form);
        if (device == "")
            throw new Refusal("Не удалось узнать устройство.", "device_token");

        var email = form["email"].ToLowerInvariant();
        var id = database.Write(connection =>
        {
            // one that has a password by now is no guest any more
            var known = connection.QueryFirstOrDefault<int?>(
                """
                SELECT id FROM accounts WHERE guest_device = @device AND password IS NULL
                    AND CASE WHEN @email = '' THEN email LIKE 'guest-%' ELSE email = @email END
                ORDER BY id DESC
                """,
                new { device, email }
            );
            if (known is { } account)
                return account;

            if (email != "")
            {
                Fields.Check("email", email);
                RequireFree(connection, email);
            }
            return Add(
                connection,
                email == "" ? $"guest-{Guid.NewGuid():N}@example.invalid" : email,
                form["name"] == "" ? "Гость" : form["name"],
                null,
                device
            );
        });
        return Open(form, database, time, id, Tokens.Session);
    }

    /// <summary>
    /// Nobody here can ask the network whether its token is genuine, so a bound account opens only on
    /// the device that bound it.
    /// </summary>
    private static IResult LoginSocial(Form form, Database database, TimeProvider time)
    {
        using var connection = database.Open();
        var id = connection.QueryFirstOrDefault<int?>(
            "SELECT account_id FROM social_bindings WHERE type_id = @type AND network_id = @id AND device = @device",
            new
            {
                type = SocialNetworks.Type(form["social_network"]),
                id = form["id"],
                device = Device(form),
            }
        );
        return id is { } account && Device(form) != ""
            ? Open(form, database, time, account, Tokens.Session)
            : throw new Refusal("Этот вход ещё не привязан ни к одной учётной записи.", "social_network");
    }

    private static IResult SendPassword(Form form, Database database, TimeProvider time, Mail mail, Links links)
    {
        var email = form["email"].ToLowerInvariant();
        Fields.Check("email", email);
        var token = database.Write(connection =>
            // a guest who has given an address since gets the first password this way
            connection.QueryFirstOrDefault<int?>("SELECT id FROM accounts WHERE email = @email", new { email })
                is { } id
                ? Tokens.Issue(connection, id, Tokens.PasswordReset, time.GetUtcNow())
                : throw new Refusal("Такой почты у нас нет. Проверьте адрес.", "email")
        );
        mail.Send(
            email,
            "Новый пароль",
            $"Чтобы придумать новый пароль, откройте ссылку:\n{links.To("/personal/password?token=" + token)}"
        );
        return Answer.Ok(message: "Письмо отправлено.");
    }

    private static IResult ResetPassword(Form form, Database database, TimeProvider time)
    {
        SetPassword(form, database, time);
        return Answer.Ok(message: "Пароль изменён.");
    }

    /// <summary>Whoever had the old password is signed out everywhere.</summary>
    internal static void SetPassword(Form form, Database database, TimeProvider time)
    {
        Fields.Check("password", form["password"]);
        if (form["password"] != form["password_confirmation"])
            throw new Refusal("Пароли не совпадают.", "password_confirmation");

        var password = Passwords.Hash(form["password"]);
        database.Write(connection =>
        {
            var id = Tokens.Redeem(connection, form["token"], Tokens.PasswordReset, time.GetUtcNow());
            connection.Execute(
                "UPDATE accounts SET password = @password WHERE id = @id; DELETE FROM tokens WHERE account_id = @id",
                new { password, id }
            );
        });
    }

    private static IResult Logout(Caller caller, Database database)
    {
        database.Write(connection => connection.Execute("DELETE FROM tokens WHERE hash = @TokenHash", caller));
        return Answer.Ok();
    }

    private static IResult Remove(Caller caller, Database database, Mail mail, ILogger<Database> log)
    {
        var email = database.Write(connection =>
            connection.ExecuteScalar<string>("DELETE FROM accounts WHERE id = @AccountId RETURNING email", caller)
        );
        mail.Forget(email ?? "");
        try
        {
            database.Purge();
        }
        catch (Exception e) when (e is SqliteException or IOException) // a full disk; the account is gone all the same
        {
            log.LogError(e, "Traces of a removed account may be left.");
        }
        return Answer.Ok();
    }

    private static IResult Open(Form form, Database database, TimeProvider time, int id, string kind)
    {
        var token = database.Write(connection => Tokens.Issue(connection, id, kind, time.GetUtcNow(), Device(form)));
        return Answer.Ok(new { remember_token = token, uid_token = Tokens.New() }); // nothing asks for the second
    }

    internal static int Add(SqliteConnection connection, string email, string name, string? password, string? device) =>
        connection.ExecuteScalar<int>(
            """
            INSERT INTO accounts (email, name, password, guest_device, referral_code)
            VALUES (@email, @name, @password, @device, @code) RETURNING id
            """,
            new
            {
                email,
                name,
                password,
                device,
                code = Tokens.New()[..10],
            }
        );

    internal static void RequireFree(SqliteConnection connection, string email, int except = 0)
    {
        var taken = connection.ExecuteScalar<bool>(
            "SELECT EXISTS (SELECT 1 FROM accounts WHERE email = @email AND id != @except)",
            new { email, except }
        );
        if (taken)
            throw new Refusal("Эта почта уже занята. Войдите или укажите другую.", "email");
    }

    private static string Device(Form form) => form["device_token"] == "" ? "" : Tokens.Hash(form["device_token"]);
}
