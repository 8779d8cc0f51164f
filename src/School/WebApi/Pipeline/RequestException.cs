namespace Zorvishek.School.WebApi;

/// <summary>Why a request did not give what was asked for.</summary>
public sealed class RequestException(string message) : Exception(message)
{
    /// <summary>The server answered with an error status.</summary>
    public bool IsHttpError => StatusCode >= 300;

    /// <summary>Nothing that the server said arrived: no connection, a cut answer, a foreign page.</summary>
    public bool IsNetworkError => StatusCode == 0;

    /// <summary>The network went away meanwhile, which the program tells by itself. It may be back by now.</summary>
    public bool IsNetworkLost { get; init; }

    /// <summary>The server would answer, but with more than anybody can take: ask for less.</summary>
    public bool IsTooLong { get; init; }

    /// <summary>Nothing came for long.</summary>
    public bool IsSilent { get; init; }

    /// <summary>The server has no room for it, and has kept nothing.</summary>
    public bool IsDiskFull { get; init; }

    /// <summary>If somebody waited, that one has decided already to wait no more.</summary>
    public bool IsGivenUp => IsSilent || IsDiskFull;

    public int StatusCode { get; init; }

    /// <summary>The answer's body.</summary>
    public string Response { get; init; } = "";

    /// <summary>Without the query, which may hold what nobody else should read.</summary>
    public string Url { get; init; } = "";

    /// <summary>The server's own words; none when it was not the server's decision (no answer, a crash, a proxy).</summary>
    public BaseResponse? Refusal { get; init; }

    /// <summary>There was a first try without an answer, which the server may have carried out.</summary>
    public bool IsRepeated { get; internal set; }

    /// <summary>
    /// The server has decided, and would decide so again. An ended session is no such word: after the next sign-in the
    /// same request may well be taken.
    /// </summary>
    public bool IsRefused => Refusal is { IsUnauthenticated: false };

    /// <summary>Somebody else has changed the record since it was fetched. What he wrote stands.</summary>
    public bool IsOutdated => IsRefused && StatusCode == 409;

    internal static RequestException Refused(BaseResponse answer) =>
        new($"The server refused: {answer.Reasons}") { StatusCode = 200, Refusal = answer };

    internal static RequestException Unreadable() => new("The answer could not be read.");
}
