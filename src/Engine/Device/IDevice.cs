namespace Zorvishek.Engine;

public enum DeviceKind
{
    Tablet,
    Phone,
}

/// <summary>The machine and the program's window as the school's screens see them.</summary>
public interface IDevice
{
    DeviceKind Kind { get; }

    /// <summary>For example "Linux".</summary>
    string OsFamily { get; }
    string OsVersion { get; }
    string Model { get; }
    string ProgramVersion { get; }

    /// <summary>Frames a second that the loop aims at.</summary>
    int TargetFrameRate { get; set; }

    /// <summary>The window was minimised. Losing the focus is no pause.</summary>
    event Action? Paused;
    event Action? Resumed;
    event Action? Quitting;

    /// <summary>Opens the system's browser. Anything but an absolute http or https address is refused.</summary>
    bool OpenLink(string address);
    void Quit();
}
