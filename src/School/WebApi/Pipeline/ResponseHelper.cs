using System.Text;

namespace Zorvishek.School.WebApi;

/// <summary>What came back: a status of 0 when no whole answer did.</summary>
public sealed record ResponseHelper(int StatusCode, byte[] Data, string Error = "")
{
    public const int Maintenance = 503;
    public const int FullDisk = 507;

    /// <summary>There was nothing to be heard for so long that nobody waits any more.</summary>
    public bool IsSilent { get; init; }

    /// <summary>There was more to come than anybody can take.</summary>
    public bool IsTooLong { get; init; }

    public string Text => Encoding.UTF8.GetString(Data);
    public bool IsSuccess => StatusCode is >= 200 and < 300;
}
