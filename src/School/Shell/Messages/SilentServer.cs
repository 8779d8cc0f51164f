using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// Somebody waits behind the curtain or the wheel, or for a game, and the school says nothing. Whoever it is decides: to
/// ask once more, or to go on with what is on the device. Nobody is disturbed by what happens unseen.
/// </summary>
public sealed class SilentServer : IFrameStep, IDisposable
{
    private readonly PopUpPanel _panel;
    private readonly ErrorSurroundings _around;
    private TaskCompletionSource<bool>? _question;

    public SilentServer(PopUpPanel panel, ErrorSurroundings around)
    {
        _panel = panel;
        _around = around;
        around.Api.OnSilence = Ask;
    }

    private bool SomebodyWaits =>
        (_around.Fade.IsClosed || _around.Wheel.IsShown || _around.Weeks?.IsPreparingGame == true)
        && _around.Api.IsNetworkAvailable
        && _around.Scenes.ActiveName != SceneNames.AdminPanel.GetDescription(); // its pages tell staff themselves

    /// <summary>
    /// There are lessons on the device or, while nobody knows the family yet, there may be. Parents' pages do nothing
    /// without the school, and who goes on without it there would lose what is typed.
    /// </summary>
    private bool CanGoOn =>
        _around.Scenes.ActiveName != SceneNames.GameSettings.GetDescription()
        && _around.Api.HasSession
        && (
            _around.User.Value is null
                ? _around.UserFile.NewLoad() is not null
                : _around.Offline?.GetChildrenInfos() is { Count: > 0 }
        );

    public void Dispose() => _around.Api.OnSilence = null;

    void IFrameStep.OnFrame()
    {
        if (_question is null)
            return;
        if (!SomebodyWaits)
        {
            _panel.ClosePopup();
            Answer(asksAgain: false);
        }
        else if (!_panel.IsShown)
        {
            Show(); // leaving the program has hidden it
        }
    }

    /// <summary>One question for all requests that wait.</summary>
    private Task<bool> Ask()
    {
        if (_question is null && SomebodyWaits)
        {
            _question = new();
            Show();
        }
        return _question?.Task ?? Task.FromResult(false);
    }

    private void Show()
    {
        var message = new PopUpMessage("Школа не отвечает", "Не удалось связаться со школой.")
        {
            Button = "Повторить попытку",
            Color = ButtonColor.bigGreen,
            OnButton = () => Answer(asksAgain: true),
            OnClose = () => Answer(asksAgain: false),
            ShowWarning = true,
        };
        _panel.LoadPopUp(
            CanGoOn
                ? message with
                {
                    Text = "Попробовать ещё раз или заниматься тем, что уже есть на этом устройстве?",
                    Additional = new("Заниматься без сети", ButtonColor.green, GoOn),
                }
                : message
        );
    }

    private void GoOn()
    {
        _around.Api.GoOnWithoutServer().Unawaited();
        Answer(asksAgain: false);
    }

    private void Answer(bool asksAgain)
    {
        var question = _question;
        _question = null;
        question?.SetResult(asksAgain);
    }
}
