using System.ComponentModel;
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Device;

/// <summary>The machine and the program's window as the school's screens see them.</summary>
public interface IDevice
{
    /// <summary>Pixels of the device that the window stands for, whatever size the user gave the window.</summary>
    Point ScreenSize { get; }
    float DotsPerInch { get; }

    /// <summary>For example "Linux".</summary>
    string OsFamily { get; }
    string OsVersion { get; }
    string Model { get; }
    string ProgramVersion { get; }

    /// <summary>Frames a second that the loop aims at.</summary>
    int TargetFrameRate { get; set; }

    /// <summary>Keeps the screen from going dark, for videos and downloads.</summary>
    bool StaysAwake { get; set; }

    /// <summary>The window was minimised. Losing the focus is no pause.</summary>
    event Action? Paused;
    event Action? Resumed;

    /// <summary>The user is back at the window, perhaps from another program.</summary>
    event Action? Focused;

    /// <summary>The program is asked to end. Who has unsaved work may cancel, ask, and call <see cref="Quit"/> again.</summary>
    event Action<CancelEventArgs>? Leaving;

    /// <summary>The program ends now.</summary>
    event Action? Quitting;

    void Turn(bool landscape);

    /// <summary>Opens the system's browser. Anything but an absolute http or https address is refused.</summary>
    bool OpenLink(string address);

    /// <summary>Offers the text to other programs: a new letter opens with it.</summary>
    bool Share(string title, string text);
    void Quit();
}
