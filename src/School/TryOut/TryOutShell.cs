using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School;

/// <summary>Messages, the wheel and the curtain, to be looked at: <c>--scene TryOutShell</c>.</summary>
public sealed class TryOutShell : WindowBase
{
    public TryOutShell(
        SceneLife life,
        Clock clock,
        IPopUp popUp,
        ILoadWheel wheel,
        IFadeLogic fade,
        IServerErrorPopUp error
    )
        : base(life, "TryOutShell")
    {
        On(
            "RabbitButton",
            () =>
                popUp.Show(
                    new("Заблокированный урок", "Этот урок станет доступным\nс 01.09.2026.") { ShowRabbit = true }
                )
        );
        On(
            "LongButton",
            () =>
                popUp.Show(
                    new(
                        "Недоступно",
                        "Для работы этого раздела требуется интернет-соединение. Проверьте, включён ли Wi-Fi, и попробуйте ещё раз через несколько минут. Скачанные занятия можно проходить и без сети."
                    )
                )
        );
        On(
            "LongestButton",
            () =>
                popUp.Show(
                    new(
                        "Изменение программы",
                        string.Concat(Enumerable.Repeat("Программу можно поменять два раза. ", 14))
                    )
                    {
                        ShowWarning = true,
                    }
                )
        );
        On(
            "TwoButton",
            () =>
                popUp.Show(
                    new(
                        "Ошибка сети",
                        "Сервер недоступен. Загруженных материалов для занятий без доступа к сети не найдено."
                    )
                    {
                        Button = "Закрыть приложение",
                        Color = ButtonColor.orange,
                        Additional = new(
                            "Повторить попытку",
                            ButtonColor.bigGreen,
                            () => popUp.Show(new("Ещё раз", "Сообщение из сообщения."))
                        ),
                        ShowWarning = true,
                    }
                )
        );
        On("ServerButton", error.ShowServerError);
        On(
            "WheelButton",
            () =>
                Run(async ended =>
                {
                    wheel.ShowLoadWheel();
                    await Task.Delay(TimeSpan.FromSeconds(3), clock, ended);
                    wheel.HideWheel();
                })
        );
        On("FadeButton", () => fade.LoadLevel("TryOut"));
        On("BrokenButton", () => fade.LoadLevel("Nowhere"));
    }

    private void On(string button, Action clicked) => Find<Button>(button).Click += (_, _) => clicked();
}

public sealed class TryOutShellInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<TryOutShell>().SingleInstance();
}
