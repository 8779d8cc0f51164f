using System.ComponentModel;
using Zorvishek.Engine.Device;

namespace Zorvishek.School.Editor;

/// <summary>Lets the program end only when every open page agrees.</summary>
public sealed class ExitAdminRequest : IDisposable
{
    private readonly IDevice _device;
    private readonly HeaderPath _header;
    private readonly SaveRequestPopup _saveRequest;
    private readonly ConfirmDeletePopup _confirm;

    public ExitAdminRequest(IDevice device, HeaderPath header, SaveRequestPopup saveRequest, ConfirmDeletePopup confirm)
    {
        _device = device;
        _header = header;
        _saveRequest = saveRequest;
        _confirm = confirm;
        device.Leaving += Hold;
    }

    public void Dispose() => _device.Leaving -= Hold;

    private void Hold(CancelEventArgs leave)
    {
        // a save that never ends must not keep the window open for ever
        if (_header.IsRequest && !_saveRequest.IsShown)
            _confirm.Show("Сохранение ещё идёт. Закрыть программу, не дожидаясь его?", Quit, "Закрыть");

        leave.Cancel = true;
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
        _device.Leaving -= Hold;
        _device.Quit();
    }
}
