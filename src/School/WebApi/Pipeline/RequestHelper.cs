namespace Zorvishek.School.WebApi;

/// <summary>One request: where it goes, what it carries and how long to insist.</summary>
public sealed record RequestHelper
{
    public required string Uri { get; init; }
    public RequestType Method { get; init; } = RequestType.GET;
    public IReadOnlyDictionary<string, string> Headers { get; init; } = new Dictionary<string, string>();

    /// <summary>Sent as the body, as a web form.</summary>
    public Form? SimpleForm { get; init; }

    /// <summary>Sent as the body, as it stands.</summary>
    public string BodyString { get; init; } = "";

    public required TimeSpan Timeout { get; init; }

    /// <summary>For how long nothing may come or go.</summary>
    public TimeSpan Patience { get; init; } = SilenceWatch.Patience;

    /// <summary>In bytes. Four times the largest room; lessons take a tenth of a megabyte, staff's own music a few.</summary>
    public int LargestAnswer { get; init; } = 64 * 1024 * 1024;

    /// <summary>From then on there is no answer to wait for.</summary>
    public CancellationToken NetworkLost { get; init; }

    /// <summary>Tries after the first one.</summary>
    public int Retries { get; init; }

    /// <summary>The service's own server, whose 503 means maintenance.</summary>
    public bool IsOwnServer { get; init; }

    /// <summary>Who asked, for the log.</summary>
    public string StackTrace { get; init; } = "";
}
