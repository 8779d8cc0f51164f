using System.Globalization;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend;

/// <summary>Chooses a port below those that the system hands out to others, and keeps to it.</summary>
internal sealed class Ports(BackendOptions options)
{
    private const int First = 20_000;
    private const int Last = 32_000;

    private readonly string _file = Path.Combine(options.DataFolder, "port");
    private bool _triedRemembered = !options.KeepsPort;

    public int Next()
    {
        if (options.Port != 0)
            return options.Port;
        if (!_triedRemembered)
        {
            _triedRemembered = true;
            if (
                File.Exists(_file)
                && int.TryParse(File.ReadAllText(_file), CultureInfo.InvariantCulture, out var port)
                && port is >= First and < Last
            )
            {
                return port;
            }
        }
        return Random.Shared.Next(First, Last);
    }

    public void Remember(int port)
    {
        if (options is { Port: 0, KeepsPort: true })
            File.WriteAllText(_file, port.ToString(CultureInfo.InvariantCulture));
    }
}
