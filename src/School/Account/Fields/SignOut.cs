using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Account;

/// <summary>Ends the parent's session: on the server, then with what the device remembers of it.</summary>
public sealed class SignOut(
    IApiLoginService session,
    AutoLogInService autoLogIn,
    NotificationConsole reminders,
    ProfileDraft draft,
    ILoadWheel wheel,
    IPopUp popUp
)
{
    /// <returns>False when the parent is still in, and has read why.</returns>
    public async Task<bool> LogOut()
    {
        using var turning = wheel.ShowLoadWheel(); // also keeps a second tap away
        var answer = await session.LogOut();
        if (answer.Success)
            Forget();
        else
            popUp.Show(new("Выход из приложения", "Не удалось выйти из приложения!"));
        return answer.Success;
    }

    /// <summary>For a session that the server has ended.</summary>
    public void Forget()
    {
        reminders.CancelAllNotifications(); // nobody could switch them off any more
        draft.Forget();
        autoLogIn.ClearData();
        session.ClearSessionState();
    }
}
