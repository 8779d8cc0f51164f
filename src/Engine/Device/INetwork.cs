namespace Zorvishek.Engine.Device;

/// <summary>Whether any network is in reach, known without a request.</summary>
public interface INetwork
{
    bool IsAvailable { get; }

    /// <summary>The server says nothing, and somebody has chosen to go on without it: as if there were no network.</summary>
    bool IsServerSilent { get; set; }
}
