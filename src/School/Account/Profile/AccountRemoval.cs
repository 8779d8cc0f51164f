using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Account;

/// <summary>Removes the account with all that the device keeps of it, once the server has removed it.</summary>
public sealed class AccountRemoval(
    SceneLife life,
    IApiLoginService loginService,
    ICurrentCoreGetter<IUser> user,
    AccountTraces traces,
    SignOut signOut,
    ExitAccount exitAccount,
    ILoadWheel wheel,
    IPopUp popUp
)
{
    public void Ask() =>
        popUp.Show(
            new("Удаление аккаунта", "Вы хотите удалить аккаунт?\nВосстановление аккаунта будет невозможно.")
            {
                Button = "Удалить",
                Color = ButtonColor.bigGreen,
                OnButton = () => life.Run(_ => RemoveAccount()),
                Additional = new("Отмена", ButtonColor.orange),
                IsGrave = true,
            }
        );

    private async Task RemoveAccount()
    {
        using var turning = wheel.ShowLoadWheel();
        var answer = await loginService.RemoveAccount();
        if (!answer.Success)
        {
            popUp.Show(new("Ошибка", "Произошла ошибка. Попробуйте ещё"));
            return;
        }

        if (user.Value is { } removed)
            traces.Remove(removed);
        signOut.Forget(); // at once: whoever ends the program now must not hear of lessons any more
        popUp.Show(
            new("Аккаунт удален", "Выйти из приложения.")
            {
                OnButton = exitAccount.ClearDataAndLeavePanel,
                OnClose = exitAccount.ClearDataAndLeavePanel,
            }
        );
    }
}
