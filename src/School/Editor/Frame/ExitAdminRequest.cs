/*
 * Cancels an attempt to leave, then has HeaderPath walk back through the open pages. If the walk
 * ends within the event, the cancellation is taken back; if a page answers later, Quit ends the
 * program. A page that refuses stops the walk, and the program stays open.
 */
using System.ComponentModel;
using Zorvishek.Engine.Device;

namespace Zorvishek.School.Editor;

/// <summary>Lets the program end only when every open page agrees.</summary>
public sealed class ExitAdminRequest : IDisposable
{
    private readonly IDevice _device;
    private readonly HeaderPath _header;

    public ExitAdminRequest(IDevice device, HeaderPath header)
    {
        _device = device;
        _header = header;
        device.Leaving += Hold;
    }

    public void Dispose() => _device.Leaving -= Hold;

    private void Hold(CancelEventArgs leave)
    {
        leave.Cancel = true;
        // True only while the event is being handled, when leave.Cancel can still take effect.
        var isAsking = true;
        _header.SetNewCurrent(
            "",
            _ =>
            {
                if (isAsking)
                    leave.Cancel = false; // nobody had to be asked
                else
                    Quit();
            }
        );
        isAsking = false;
    }

    private void Quit()
    {
        // Without this, a Leaving raised by quitting would be held again.
        _device.Leaving -= Hold;
        _device.Quit();
    }
}
