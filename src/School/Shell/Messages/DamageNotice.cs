/*
 * Asks storage on each frame for a damaged file not yet told of, and turns it into a message on
 * what the lessons go on with and where the old file lies.
 */
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>A family that has to sign in again, or finds its progress gone, must know why.</summary>
public sealed class DamageNotice(IPopUp popUp) : IFrameStep
{
    public void OnFrame()
    {
        // Copied holds the time of the copy, shown in local time; without it the text speaks of a
        // new file.
        if (DamagedFiles.TakeUntold() is { } file)
            popUp.Show(
                new(
                    "Повреждённый файл",
                    "Часть сохранённых данных повреждена. "
                        + (
                            file.Copied is { } time
                                ? $"Занятия продолжаются с копии от {time.ToLocalTime():dd.MM.yyyy HH:mm}."
                                : "Программа начала новый файл."
                        )
                        + $" Прежний файл сохранён: {file.Path}"
                )
            );
    }
}
