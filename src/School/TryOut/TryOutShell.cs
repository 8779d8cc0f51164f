/*
 * Wires the buttons of one window to messages, a server error, the network cut-off, fades, a video
 * and the load wheel, so that each can be called up by hand. The constructor does the wiring: it
 * finds every button by name and attaches its action through On, with Say as the short form for
 * buttons that show a message. Two more windows are handed to a tab switch, and the installer
 * registers the windows as single instances.
 */
using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School;

/// <summary>Windows, messages, the wheel and the curtain, to be looked at: <c>--scene TryOutShell</c>.</summary>
public sealed class TryOutShell : WindowBase
{
    /// <summary>
    /// Kept as a field because the message handlers use it after the constructor has returned.
    /// </summary>
    private readonly IPopUp _popUp;

    public TryOutShell(
        SceneLife life,
        Clock clock,
        IPopUp popUp,
        ILoadWheel wheel,
        IFadeLogic fade,
        IServerErrorPopUp error,
        Network network,
        FullscreenVideoPopup video,
        TryOutGames games,
        TryOutTales tales
    )
        : base(life, "TryOutShell")
    {
        _popUp = popUp;
        AddMessages();
        On("ServerButton", error.ShowServerError);
        // Flips the flag, so a second click undoes the first.
        On("NetworkButton", () => network.CutOff = !network.CutOff);
        On("FadeButton", () => fade.LoadLevel("TryOut").Unawaited());
        On("VideoButton", () => _ = video.LoadVideo(Assets.At("videos", "try-out.mp4")));
        On("BrokenButton", () => fade.LoadLevel("Nowhere").Unawaited());
        On(
            "WheelButton",
            () =>
                Run(async ended =>
                {
                    // Disposed when the delay ends or is cancelled through the token, so the wheel
                    // does not outlast the action. The injected clock measures the three seconds.
                    using var turning = wheel.ShowLoadWheel();
                    await Task.Delay(TimeSpan.FromSeconds(3), clock, ended);
                })
        );
        _ = new ButtonsGridSwitch([Find<PressButton>("FirstTab"), Find<PressButton>("SecondTab")], games, tales);
    }

    private void AddMessages()
    {
        Say(
            "RabbitButton",
            new("Заблокированный урок", "Этот урок станет доступным\nс 01.09.2026.") { ShowRabbit = true }
        );
        Say(
            "LongButton",
            new(
                "Недоступно",
                "Для работы этого раздела требуется интернет-соединение. Проверьте, включён ли Wi-Fi, и попробуйте ещё раз через несколько минут. Скачанные занятия можно проходить и без сети."
            )
        );
        // The sentence has 35 characters with its closing space, so 14 repeats give a text of 490.
        var program = string.Concat(Enumerable.Repeat("Программу можно поменять два раза. ", 14));
        Say("LongestButton", new("Изменение программы", program) { ShowWarning = true });
        // The additional button opens a second message from within the first one's click handler.
        Say(
            "TwoButton",
            new("Удаление аккаунта", "Удалить аккаунт вместе с результатами всех детей?")
            {
                Button = "Удалить",
                Color = ButtonColor.orange,
                Additional = new("Оставить", OnClick: () => _popUp.Show(new("Спасибо", "Мы рады, что вы с нами!"))),
                ShowWarning = true,
            }
        );
    }

    private void Say(string button, PopUpMessage message) => On(button, () => _popUp.Show(message));

    /// <summary>
    /// Adds a handler and replaces none: binding the same name twice would run both actions on a
    /// click.
    /// </summary>
    private void On(string button, Action clicked) => Find<Button>(button).Click += (_, _) => clicked();
}

public sealed class TryOutGames(SceneLife life) : WindowBase(life, "TryOutGames");

public sealed class TryOutTales(SceneLife life) : WindowBase(life, "TryOutTales");

public sealed class TryOutShellInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<TryOutShell>().SingleInstance();
        builder.RegisterType<TryOutGames>().SingleInstance();
        builder.RegisterType<TryOutTales>().SingleInstance();
        builder.RegisterType<TryOutPages>().SingleInstance();
    }
}
