using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

internal static class ProgrammeMessages
{
    /// <summary>The server has not given the course: the child stays where it is.</summary>
    public static void ShowCourseNotOpened(this IPopUp popUp) =>
        popUp.Show(new("Ошибка", "Не удалось открыть программу. Попробуйте ещё раз.") { Color = ButtonColor.orange });
}
