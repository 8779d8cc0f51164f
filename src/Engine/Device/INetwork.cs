namespace Zorvishek.Engine.Device;

/// <summary>Whether any network is in reach, known without a request.</summary>
public interface INetwork
{
    bool IsAvailable { get; }
}
