using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// A newer program has kept the school of this folder. This one would spoil it, so nothing opens, and the family learns
/// what to do.
/// </summary>
public sealed class NewerSchoolNotice(PopUpPanel panel, ErrorSurroundings around) : IFrameStep
{
    private volatile bool _isNeeded;

    /// <summary>Set by whoever opens the school, on any thread.</summary>
    public bool IsNeeded
    {
        get => _isNeeded;
        set => _isNeeded = value;
    }

    void IFrameStep.OnFrame()
    {
        if (!_isNeeded || panel.IsShown)
            return; // leaving the program hides it, yet nothing works

        around.Fade.HideInstantly();
        around.Wheel.HideWheel();
        panel.LoadPopUp(
            new(
                "Нужна новая версия",
                "Занятия на этом компьютере сохранены более новой версией программы. Ничего не потеряно: откройте новую версию."
            )
            {
                Button = "Закрыть приложение",
                Color = ButtonColor.orange,
                OnButton = around.Device.Quit,
                OnClose = around.Device.Quit,
                CloseQuits = true,
                ShowWarning = true,
            }
        );
    }
}
