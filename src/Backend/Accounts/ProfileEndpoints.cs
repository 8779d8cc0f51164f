using Dapper;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Accounts;

/// <summary>The signed-in parent's own account.</summary>
public static class ProfileEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Post(2, "/api/profile/validate", Validate);
        routes.Post(23, "/api/profile/email/confirmation", SendEmailConfirmation);
        routes.Get(25, "/api/profile", Show);
        routes.Post(26, "/api/profile/update", Update);
        routes.Post(33, "/api/profile/social/bind", Bind);
        routes.Post(34, "/api/profile/social/unbind", Unbind);
        routes.Post(240, "/api/tutorials/viewed", ViewTutorial);
    }

    private static IResult Validate(Form form, Caller caller, Database database)
    {
        Fields.Check(form["name"], form["value"]);
        if (form["name"] == "email")
        {
            using var connection = database.Open();
            AccountEndpoints.RequireFree(connection, form["value"].ToLowerInvariant(), except: caller.AccountId);
        }
        return Answer.Ok();
    }

    private static IResult Show(Caller caller, Profiles profiles) => Answer.Ok(profiles.Read(caller));

    private static IResult Update(Form form, Caller caller, Database database, Profiles profiles, Mail mail)
    {
        var email = form["email"].ToLowerInvariant();
        foreach (var field in (string[])["name", "surname", "patronymic", "phone"])
            Fields.Check(field, form[field]);

        database.Write(connection =>
        {
            var old = connection.QuerySingle<string>("SELECT email FROM accounts WHERE id = @AccountId", caller);
            if (email != old)
            {
                Fields.Check("email", email);
                AccountEndpoints.RequireFree(connection, email, except: caller.AccountId);
                Tokens.RevokeLetters(connection, caller.AccountId);
                mail.Forget(old); // nobody could tell later whose letters these were
            }
            connection.Execute(
                """
                UPDATE accounts SET name = @name, surname = @surname, patronymic = @patronymic, phone = @phone,
                    region_name = @region, timezone = @zone, email = @email,
                    email_verified = CASE WHEN email = @email THEN email_verified ELSE 0 END
                WHERE id = @id
                """,
                new
                {
                    name = form["name"],
                    surname = form["surname"],
                    patronymic = form["patronymic"],
                    phone = form["phone"],
                    region = form["region_name"],
                    zone = form["timezone"],
                    email,
                    id = caller.AccountId,
                }
            );
        });
        return Answer.Ok(profiles.Read(caller));
    }

    private static IResult SendEmailConfirmation(
        Caller caller,
        Database database,
        TimeProvider time,
        Mail mail,
        Links links
    )
    {
        var (email, token) = database.Write(connection =>
            (
                connection.QuerySingle<string>("SELECT email FROM accounts WHERE id = @AccountId", caller),
                Tokens.Issue(connection, caller.AccountId, Tokens.EmailConfirmation, time.GetUtcNow())
            )
        );
        mail.Send(
            email,
            "Подтвердите почту",
            $"Чтобы подтвердить этот адрес, откройте ссылку:\n{links.To("/personal/email?token=" + token)}"
        );
        return Answer.Ok();
    }

    /// <summary>The answer carries its members at the top level, beside the envelope's.</summary>
    private static IResult Bind(Form form, Caller caller, Database database)
    {
        var type = SocialNetworks.Type(form["social_network"]);
        var id = form["id"];
        if (id == "")
            throw new Refusal("Не удалось узнать учётную запись.", "id");

        database.Write(connection =>
        {
            var owner = connection.QueryFirstOrDefault<int?>(
                "SELECT account_id FROM social_bindings WHERE type_id = @type AND network_id = @id",
                new { type, id }
            );
            if (owner is not null && owner != caller.AccountId)
                throw new Refusal("Эта запись уже привязана к другому родителю.", "social_network");
            connection.Execute(
                """
                DELETE FROM social_bindings WHERE account_id = @AccountId AND type_id = @type;
                INSERT INTO social_bindings (account_id, type_id, network_id, device)
                SELECT @AccountId, @type, @id, device FROM tokens WHERE hash = @TokenHash
                """,
                new
                {
                    caller.AccountId,
                    caller.TokenHash,
                    type,
                    id,
                }
            );
        });
        return Results.Json(
            new
            {
                success = true,
                message = "",
                id = type,
                user_id = caller.AccountId,
                social_network_type_id = type,
                social_network_id = id,
                social_network_token = "",
            },
            Answer.Json
        );
    }

    private static IResult Unbind(Form form, Caller caller, Database database)
    {
        var type = SocialNetworks.Type(form["social_network"]);
        database.Write(connection =>
            connection.Execute(
                "DELETE FROM social_bindings WHERE account_id = @AccountId AND type_id = @type",
                new { caller.AccountId, type }
            )
        );
        return Answer.Ok();
    }

    private static IResult ViewTutorial(Form form, Caller caller, Database database, Profiles profiles)
    {
        database.Write(connection =>
            connection.Execute(
                "UPDATE accounts SET tutorial_seen = @seen WHERE id = @AccountId",
                new { seen = form.Flag("showTutorial"), caller.AccountId }
            )
        );
        return Answer.Ok(profiles.Read(caller));
    }
}
