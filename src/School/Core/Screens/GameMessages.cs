/*
 * Shows a pop-up saying that a game could not be loaded.
 */
namespace Zorvishek.School.Core;

public static class GameMessages
{
    public static void ShowGameNotLoaded(this IPopUp popUp) =>
        popUp.Show(new("Ошибка", "Не удалось загрузить игру. \n Попробуйте позже.") { Color = ButtonColor.orange });
}
