using System.Diagnostics;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// Somebody waits behind the curtain or the wheel, or for a game, and the school says nothing, fails or has no room on its
/// disk. Whoever it is decides: to ask once more, or to go on with what is on the device. Nobody is disturbed by what
/// happens unseen.
/// </summary>
public sealed class SilentServer : IFrameStep, IDisposable
{
    /// <summary>The program was halted, and has not heard what came meanwhile.</summary>
    private static readonly TimeSpan s_halt = TimeSpan.FromSeconds(1);

    private readonly PopUpPanel _panel;
    private readonly ErrorSurroundings _around;
    private TaskCompletionSource<bool>? _question;
    private PopUpMessage? _message;
    private TimeSpan _waited;
    private long _lastFrame = Stopwatch.GetTimestamp();

    public SilentServer(PopUpPanel panel, ErrorSurroundings around)
    {
        _panel = panel;
        _around = around;
        around.Api.OnSilence = () => Ask(() => Silence(onlyWithLessons: around.User.Value is null));
        around.Api.OnFailure = () => Ask(() => Silence(onlyWithLessons: true));
        around.Api.OnFullDisk = () => Ask(FullDisk);
    }

    private bool SomebodyWaits =>
        (_around.Fade.IsClosed || _around.Wheel.IsShown || _around.Weeks?.IsPreparingGame == true)
        && _around.Api.IsNetworkAvailable
        && _around.Scenes.ActiveName != SceneNames.AdminPanel.GetDescription(); // its pages tell staff themselves

    /// <summary>
    /// There are lessons on the device. Parents' pages do nothing without the school, and who goes on without it there would
    /// lose what is typed.
    /// </summary>
    private bool CanGoOn =>
        _around.Scenes.ActiveName != SceneNames.GameSettings.GetDescription()
        && _around.Api.HasSession
        && (
            _around.User.Value is null
                ? _around.UserFile.NewLoad() is { } saved && _around.Offline?.HasWeeksOf(saved) == true
                : _around.Offline?.GetChildrenInfos() is { Count: > 0 }
        );

    public void Dispose() => _around.Api.OnSilence = _around.Api.OnFailure = _around.Api.OnFullDisk = null;

    void IFrameStep.OnFrame()
    {
        CountWaiting();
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

    /// <summary>
    /// Nobody waits longer because it is one request after the other that says nothing, or because a film came first.
    /// </summary>
    private void CountWaiting()
    {
        var frame = Stopwatch.GetElapsedTime(_lastFrame);
        _lastFrame = Stopwatch.GetTimestamp();
        var isWaiting = SomebodyWaits || _around.Scenes.ActiveName == SceneNames.SplashScene.GetDescription();
        if (!isWaiting || _question is not null)
            _waited = TimeSpan.Zero;
        else if (frame < s_halt)
            _waited += frame;
        if (_waited > _around.Api.Patience)
            _around.Api.EndSilence();
    }

    /// <summary>One question for all requests that wait.</summary>
    /// <param name="compose">None where whoever waits gets on without a question.</param>
    private Task<bool> Ask(Func<PopUpMessage?> compose)
    {
        if (_question is null && SomebodyWaits && compose() is { } message)
        {
            _message = message with
            {
                Button = "Повторить попытку",
                Color = ButtonColor.bigGreen,
                OnButton = () => Answer(asksAgain: true),
                OnClose = () => Answer(asksAgain: false),
                ShowWarning = true,
            };
            _question = new();
            Show();
        }
        return _question?.Task ?? Task.FromResult(false);
    }

    /// <param name="onlyWithLessons">Else the screen that waits says it: at the start, the main menu.</param>
    private PopUpMessage? Silence(bool onlyWithLessons)
    {
        var message = new PopUpMessage("Школа не отвечает", "Не удалось связаться со школой.")
        {
            Phrase = AudioDictors.Modal_1,
        };
        if (!CanGoOn)
            return onlyWithLessons ? null : message;
        return message with
        {
            Text = "Попробовать ещё раз или заниматься тем, что уже есть на этом устройстве?",
            Additional = new("Заниматься без сети", ButtonColor.green, GoOn),
        };
    }

    /// <summary>None for a game: it opens without what finds no room, and the child would be asked before each.</summary>
    private PopUpMessage? FullDisk() =>
        _around.Weeks?.IsPreparingGame == true
            ? null
            : new("На диске нет места", "Школе негде сохранять данные. Освободите место на диске и попробуйте ещё раз.")
            {
                Phrase = AudioDictors.Modal_4,
            };

    private void Show() => _panel.LoadPopUp(_message!);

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
