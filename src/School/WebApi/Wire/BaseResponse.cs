using System.Text;
using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

/// <summary>The envelope of every answer.</summary>
public record BaseResponse
{
    /// <summary>What comes without it is not the school's word, but that of a hotel's network, say.</summary>
    [JsonRequired]
    public bool Success { get; init; }

    public string Message { get; init; } = "";

    /// <summary>Each refused field with the reasons. Absent (not empty) when the server accepted all.</summary>
    public IReadOnlyDictionary<string, List<string>>? Errors { get; init; }

    /// <summary>Names what is there now, when a save was refused because somebody else has saved since.</summary>
    public string? Present { get; init; }

    /// <summary>The reasons of all fields, each field on a line of its own after a line break.</summary>
    public string AllErrors
    {
        get
        {
            var all = new StringBuilder();
            foreach (var (_, reasons) in Errors ?? new Dictionary<string, List<string>>())
                all.Append("\r\n").AppendJoin("", reasons ?? []);
            return all.ToString();
        }
    }

    /// <summary>The server does not know the session, or no longer.</summary>
    public bool IsUnauthenticated => Message.Contains("Unauthenticated");

    /// <summary>What to tell the parent: the fields' reasons, or else the server's message.</summary>
    public string Reasons => AllErrors.Trim() is { Length: > 0 } errors ? errors : Message;
}

/// <summary>An answer that carries data.</summary>
public record Response<T> : BaseResponse
{
    public T? Data { get; init; }
}
