using System.Collections.Concurrent;

namespace Zorvishek.Backend.Http;

/// <summary>One request as the log keeps it: long values are cut, secret ones never stored.</summary>
public sealed class LoggedRequest
{
    private const int LongestValue = 200;
    private static readonly string[] Secrets = ["password", "token", "email", "state_file"];

    public required DateTimeOffset At { get; init; }
    public required string Verb { get; init; }

    /// <summary>Without the query: the web pages are called with a token in it.</summary>
    public required string Path { get; init; }

    /// <summary>0 for what stands outside the endpoint table.</summary>
    public int Key { get; internal set; }

    /// <summary>0 when the connection ended without an answer.</summary>
    public int Status
    {
        get => IsBroken ? 0 : field;
        internal set;
    }

    internal bool IsBroken { get; set; }
    public TimeSpan Took { get; internal set; }
    public IReadOnlyDictionary<string, string> Fields { get; private set; } = new Dictionary<string, string>();

    public override string ToString() =>
        $"{At:HH:mm:ss.fff} {Verb} {Path} [{Key}] -> {Status} ({Took.TotalMilliseconds:0} ms) "
        + string.Join("&", Fields.Select(field => $"{field.Key}={field.Value}"));

    internal void TakeFields(IFormCollection form)
    {
        var personal = form["name"].ToString() is "email" or "password";
        Fields = form.ToDictionary(
            field => field.Key,
            field =>
                Secrets.Any(secret => field.Key.Contains(secret, StringComparison.OrdinalIgnoreCase))
                || (personal && field.Key == "value")
                    ? "<redacted>"
                    : Cut(field.Value.ToString())
        );
    }

    internal void Take(string name, string value) =>
        Fields = new Dictionary<string, string>(Fields) { [name] = Cut(value) };

    private static string Cut(string value) => value.Length <= LongestValue ? value : value[..LongestValue] + "…";
}

/// <summary>The latest requests, oldest first.</summary>
public sealed class RequestLog
{
    private const int Capacity = 10_000;
    private readonly ConcurrentQueue<LoggedRequest> _requests = new();

    public IReadOnlyList<LoggedRequest> All => [.. _requests];

    public IReadOnlyList<LoggedRequest> Of(int key) => [.. _requests.Where(r => r.Key == key)];

    public void Clear() => _requests.Clear();

    internal void Add(LoggedRequest request)
    {
        _requests.Enqueue(request);
        while (_requests.Count > Capacity)
            _requests.TryDequeue(out _);
    }
}
