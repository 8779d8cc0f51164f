using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// The school on this computer can't be opened, and playing without it would lose what a child wins. So nothing opens, and
/// the family learns what to do.
/// </summary>
public sealed class ClosedSchoolNotice(PopUpPanel panel, ErrorSurroundings around) : IFrameStep
{
    private volatile Cause? _why;

    /// <summary>Set by whoever opens the school, on any thread.</summary>
    public Cause? Why
    {
        get => _why;
        set => _why = value;
    }

    void IFrameStep.OnFrame()
    {
        if (_why is not { } why || panel.IsShown)
            return; // leaving the program hides it, yet nothing works

        around.Fade.HideInstantly();
        around.Wheel.HideWheel();
        panel.LoadPopUp(
            new(why.Title, why.Text)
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

    public sealed record Cause(string Title, string Text)
    {
        /// <summary>A newer program has kept the school of this folder. This one would spoil it.</summary>
        public static readonly Cause NewerSchool = new(
            "Нужна новая версия",
            "Занятия на этом компьютере сохранены более новой версией программы. Ничего не потеряно: откройте новую версию."
        );

        public static readonly Cause FullDisk = new(
            "На диске нет места",
            "Школе негде сохранять занятия. Ничего не потеряно: освободите место на диске и откройте программу снова."
        );

        public static readonly Cause FailedRead = new(
            "Диск не читается",
            "Файл с занятиями сейчас не удаётся прочитать. Ничего не потеряно: откройте программу снова чуть позже. Если не поможет, проверьте диск."
        );

        public static Cause ClosedFolder(string folder) =>
            new(
                "Папка закрыта для записи",
                $"Школе негде сохранять занятия. Ничего не потеряно: разрешите запись в папку {folder} и откройте программу снова."
            );
    }
}
