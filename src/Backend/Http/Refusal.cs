namespace Zorvishek.Backend.Http;

/// <summary>
/// Ends a request with a 4xx answer. <paramref name="text"/> is shown to the parent, under
/// <paramref name="field"/> where the form has one.
/// </summary>
public sealed class Refusal(
    string text,
    string field = "message",
    int status = StatusCodes.Status422UnprocessableEntity
) : Exception(text)
{
    private bool _signedOut;
    private string? _present;

    public int Status => status;

    /// <summary>The client looks for this very word to learn that its token has ended.</summary>
    public static Refusal Unauthenticated() =>
        new("Войдите в программу ещё раз.", "token", StatusCodes.Status401Unauthorized) { _signedOut = true };

    public static Refusal Forbidden(string text) => new(text, status: StatusCodes.Status403Forbidden);

    public static Refusal NotFound(string text) => new(text, status: StatusCodes.Status404NotFound);

    /// <summary>Storing it would undo what was stored since without a word.</summary>
    /// <param name="present">Names what is there now. Who has been told of it may save over it.</param>
    public static Refusal Outdated(string field, string present) =>
        new(
            "Пока вы работали, это изменил кто-то другой. Ваши изменения не сохранены, но остались на экране. Сохраните ещё "
                + "раз, чтобы заменить ими чужие, или выйдите без сохранения, чтобы увидеть, что теперь там.",
            field,
            StatusCodes.Status409Conflict
        )
        {
            _present = present,
        };

    public Answer ToAnswer() =>
        new(
            Success: false,
            _signedOut ? "Unauthenticated" : Message,
            Data: null,
            new Dictionary<string, string[]> { [field] = [Message] },
            _present
        );
}
