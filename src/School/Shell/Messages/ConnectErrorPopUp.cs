using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Says kindly that the service can't be reached, and what can be done about it.</summary>
public sealed class ConnectErrorPopUp(PopUpPanel panel, IDevice device, IFadeLogic fade, ILoadWheel wheel)
    : IServerErrorPopUp
{
    public void ShowServerError()
    {
        panel.LoadPopUp(
            new(
                "Технические работы",
                "Ведутся технические работы.\nПожалуйста, вернитесь к нам позднее.\nПриносим извинения за неудобства."
            )
            {
                Button = "Закрыть приложение",
                Color = ButtonColor.orange,
                OnButton = CloseApp,
                OnClose = CloseApp,
                ShowWarning = true,
            }
        );
        fade.FadeOut();
        wheel.HideWheel();
    }

    private void CloseApp()
    {
        Logger.Log("Quit");
        device.Quit();
    }
}
