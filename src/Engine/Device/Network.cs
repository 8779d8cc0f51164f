using System.Net.NetworkInformation;

namespace Zorvishek.Engine.Device;

/// <summary>Knows from the system's notices whether any network is in reach.</summary>
public sealed class Network : INetwork, IDisposable
{
    private volatile bool _reachable = true; // until known: the first picture does not wait for that

    public Network() =>
        Task.Run(() =>
        {
            NetworkChange.NetworkAddressChanged += Look;
            NetworkChange.NetworkAvailabilityChanged += Look; // a pulled cable leaves the address for a while
            Look(null, EventArgs.Empty);
        });

    public bool IsAvailable => !CutOff && !IsServerSilent && (ServerIsHere || _reachable);

    public bool IsServerSilent { get; set; }

    /// <summary>The server runs on this machine: a network cable more or less does not matter.</summary>
    public bool ServerIsHere { get; set; }

    /// <summary>For tests, and to try by hand what the program does without a network.</summary>
    public bool CutOff { get; set; }

    public void Dispose()
    {
        NetworkChange.NetworkAddressChanged -= Look;
        NetworkChange.NetworkAvailabilityChanged -= Look;
    }

    private void Look(object? sender, EventArgs change) => _reachable = NetworkInterface.GetIsNetworkAvailable();
}
