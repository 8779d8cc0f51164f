using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>A family that has to sign in again, or finds its progress gone, must know why.</summary>
public sealed class DamageNotice(IPopUp popUp) : IFrameStep
{
    public void OnFrame()
    {
        if (DamagedFiles.TakeUntold() is { } file)
            popUp.Show(
                new(
                    "Повреждённый файл",
                    $"Часть сохранённых данных повреждена. Программа начала новый файл, а прежний сохранила: {file}"
                )
            );
    }
}
