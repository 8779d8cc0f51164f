using System.Net;
using Dapper;
using Zorvishek.Backend.Accounts;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Information;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Neighbours;

/// <summary>The pages of the school's web site that the program and its letters open in a browser.</summary>
public static class WebPages
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/country", (BackendOptions options) => Results.Json(new { country = options.Country }));
        routes.MapGet("/personal/profile", Profile);
        routes.MapGet("/personal/help/instructions/{id:int}", Instruction);
        routes.MapGet("/personal/password", NewPassword);
        routes.MapPost("/personal/password", SetPassword);
        routes.MapGet("/personal/email", ConfirmEmail);
        routes.MapGet("/store", () => Page("Школа Зорвишек", "<p>Здесь ждёт новая версия программы.</p>"));
        routes.MapGet(
            "/invitation/{code}",
            () => Page("Вас приглашают!", "<p>Установите программу и зарегистрируйтесь в ней.</p>")
        );
    }

    private static IResult Profile(string? usertoken, Database database)
    {
        using var connection = database.Open();
        var (name, email) = connection.QueryFirstOrDefault<(string?, string?)>(
            """
            SELECT a.name, a.email FROM tokens t JOIN accounts a ON a.id = t.account_id
            WHERE t.hash = @hash AND t.kind = @kind
            """,
            new { hash = Tokens.Hash(usertoken ?? ""), kind = Tokens.Session }
        );
        return name is null
            ? Page("Войдите в программу", "<p>Эта страница открывается из программы.</p>")
            : Page("Личный кабинет", $"<p>{Safe(name)}</p><p>{Safe(email)}</p>");
    }

    private static IResult Instruction(int id, Database database)
    {
        foreach (var instruction in InformationEndpoints.Read(database, "instructions").EnumerateArray())
        {
            if (instruction.GetProperty("id").GetInt32() != id)
                continue;
            var text = Safe(instruction.GetProperty("body").GetString()).Replace("\n", "</p><p>");
            return Page(Safe(instruction.GetProperty("name").GetString()), $"<p>{text}</p>");
        }
        return Results.NotFound();
    }

    private static IResult NewPassword(string? token) =>
        Page(
            "Новый пароль",
            $"""
            <form method="post">
            <input type="hidden" name="token" value="{Safe(token)}">
            <p><input type="password" name="password" placeholder="Новый пароль" autofocus></p>
            <p><input type="password" name="password_confirmation" placeholder="Ещё раз"></p>
            <button>Сохранить</button>
            </form>
            """
        );

    private static IResult SetPassword(Form form, Database database, TimeProvider time)
    {
        try
        {
            AccountEndpoints.SetPassword(form, database, time);
            return Page("Готово", "<p>Войдите в программу с новым паролем.</p>");
        }
        catch (Refusal refusal)
        {
            return Page("Не получилось", $"<p>{Safe(refusal.Message)}</p>");
        }
    }

    private static IResult ConfirmEmail(string? token, Database database, TimeProvider time)
    {
        try
        {
            database.Write(connection =>
                connection.Execute(
                    "UPDATE accounts SET email_verified = 1 WHERE id = @id",
                    new { id = Tokens.Redeem(connection, token ?? "", Tokens.EmailConfirmation, time.GetUtcNow()) }
                )
            );
            return Page("Готово", "<p>Адрес подтверждён.</p>");
        }
        catch (Refusal refusal)
        {
            return Page("Не получилось", $"<p>{Safe(refusal.Message)}</p>");
        }
    }

    private static string Safe(string? text) => WebUtility.HtmlEncode(text) ?? "";

    private static IResult Page(string title, string body) =>
        Results.Content(
            $"""
            <!doctype html><html lang="ru"><meta charset="utf-8"><title>{title}</title>
            <style>body {"{"} font: 20px sans-serif; max-width: 36em; margin: 3em auto {"}"}</style>
            <h1>{title}</h1>{body}</html>
            """,
            "text/html; charset=utf-8"
        );
}
