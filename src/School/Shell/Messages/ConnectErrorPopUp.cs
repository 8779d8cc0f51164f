/*
 * Decides what to tell the user when the API reports the network gone or maintenance begun, going
 * by the scene open at that moment, and shows it through PopUpPanel. ShowError picks the answer
 * for the scene; on the splash screen, and in the main menu of a known user, it waits for the
 * scene to be left and then asks again. IsShown marks messages that a returned network may close:
 * OnFixedStep watches it, closes the panel and reloads the scene if _reloadScene is set. "Try
 * again" closes through the same step by way of _closeErrorPopUp. Maintenance outranks network
 * errors from then on.
 */
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// Says kindly that the network has gone or that the service is being repaired. What it offers depends on where the
/// user is; it goes away by itself when the network is back.
/// </summary>
public sealed class ConnectErrorPopUp : IServerErrorPopUp, IFixedStep, IPausable, IDisposable
{
    private const string NetworkError = "Ошибка сети";
    private const string CloseAppButton = "Закрыть приложение";
    private const string Ok = "ОК";

    private static readonly TimeSpan s_sceneCheck = TimeSpan.FromMilliseconds(25);
    private static readonly TimeSpan s_waitTime = TimeSpan.FromSeconds(5);

    private readonly PopUpPanel _panel;
    private readonly ErrorSurroundings _around;
    private readonly SceneLife _life;
    private readonly Clock _clock;
    /// <summary>
    /// Asks the closing step to load the scene anew. Only the message about missing materials
    /// raises it; "try again" and the reload itself lower it.
    /// </summary>
    private bool _reloadScene;
    /// <summary>
    /// Raised by "try again" and lowered by the next fixed step, so the message counts as closed
    /// even while the network is still gone.
    /// </summary>
    private bool _closeErrorPopUp;
    /// <summary>
    /// Holds the waits for leaving a scene to one at a time, however often the network error is
    /// reported meanwhile.
    /// </summary>
    private bool _isWaiting;
    private bool _triesAgain;
    /// <summary>
    /// Raised by ShowServerError and lowered nowhere, so it holds for the rest of this object's
    /// life.
    /// </summary>
    private bool _isMaintenance;

    public ConnectErrorPopUp(PopUpPanel panel, ErrorSurroundings around, SceneLife life, Clock clock)
    {
        _panel = panel;
        _around = around;
        _life = life;
        _clock = clock;
        around.Api.OnNetworkAvailableError += ShowError;
        around.Api.OnNetworkReturned += TellWhoCanStudy;
        around.Api.OnMaintenance += ShowServerError;
    }

    /// <summary>
    /// Also raised by TellWhoCanStudy with IsShown unchanged, so a listener has to look at the
    /// state anew and can't take it for a toggle.
    /// </summary>
    public event Action? OnShowChanged;

    /// <summary>A message that closes when the network is back.</summary>
    public bool IsShown { get; private set; }

    /// <summary>The child's room, while it is open.</summary>
    public IOpenRoom? RoomMinigame { get; set; }

    private string ActiveScene => _around.Scenes.ActiveName;

    /// <summary>
    /// Judges by the scene active at the call, so the waits and ShowOnDesk can simply call it
    /// again. A start without a network may pass through it three times: on the splash screen, in
    /// the menu of a known user, and at the desk, where the message comes at last.
    /// </summary>
    public void ShowError()
    {
        if (_isMaintenance)
            return;

        if (Is(SceneNames.SplashScene))
            ShowAfterLeaving(SceneNames.SplashScene);
        else if (Is(SceneNames.MainMenu))
            ShowInMainMenu();
        else if (Is(SceneNames.MyRoom))
            ShowInRoom();
        else if (Is(SceneNames.GameSettings))
            ShowToParents();
        else if (!Is(SceneNames.AdminPanel)) // its pages tell staff themselves, and a reload would cost their work
            ShowAtLessons();
    }

    public void ShowServerError()
    {
        _isMaintenance = true;
        // This message must not count as shown: with the network there, the next fixed step would
        // close it.
        SetShown(false);
        Load(
            "Технические работы",
            "Ведутся технические работы.\nПожалуйста, вернитесь к нам позднее.\nПриносим извинения за неудобства.",
            CloseApp,
            CloseAppButton,
            ButtonColor.orange,
            withWarningImg: true
        );
        // the requests that met it never end, and nor would what they hold
        _around.Fade.HideInstantly();
        _around.Wheel.HideWheel();
    }

    /// <summary>
    /// Takes off the three handlers the constructor added; until then the API's events hold this
    /// object and go on calling it.
    /// </summary>
    public void Dispose()
    {
        _around.Api.OnNetworkAvailableError -= ShowError;
        _around.Api.OnNetworkReturned -= TellWhoCanStudy;
        _around.Api.OnMaintenance -= ShowServerError;
    }

    void IFixedStep.OnFixedStep()
    {
        // Passes when "try again" was pressed, or when a message that may close by itself is up
        // and the network is back. Room and maintenance messages don't raise IsShown, so the
        // network alone doesn't close them.
        if (!_closeErrorPopUp && !(IsShown && _around.Api.IsNetworkAvailable))
            return;

        _panel.ClosePopup();
        SetShown(false);
        _closeErrorPopUp = false;
        // ReloadScene lowers the flag before it loads, so one closing brings one reload.
        if (_reloadScene)
            ReloadScene().Unawaited();
    }

    void IPausable.OnPaused() { }

    void IPausable.OnResumed()
    {
        Logger.Log("Приложение развернуто");
        // PopUpPanel drops its message on pause without running an answer, so an empty panel here
        // doesn't mean that the user has dealt with the trouble.
        if (_panel.IsShown)
            return;

        if (_isMaintenance)
        {
            ShowServerError(); // leaving the program has hidden it, yet nothing works
        }
        else if (!_around.Api.IsNetworkAvailable)
        {
            Logger.Log("Нет интернета, вызвать логику ShowError");
            ShowError();
        }
    }

    private void ShowInMainMenu()
    {
        // A user already signed in, or one that can be loaded from the file, will leave the menu,
        // so the message waits for the next scene. Without either there is nothing to go on with,
        // and the message offers only to quit.
        if (_around.User.Value is not null || _around.UserFile.NewLoad() is not null)
        {
            ShowAfterLeaving(SceneNames.MainMenu);
            return;
        }

        Load(NetworkError, "Сервер недоступен.", CloseApp, CloseAppButton, ButtonColor.orange, withWarningImg: true);
        SetShown(true);
    }

    /// <summary>Neither message closes by itself: the room has lost its server for good.</summary>
    private void ShowInRoom()
    {
        // With the room open, both the button and the cross leave it through ExitHard; without it,
        // the only way on is to quit.
        if (RoomMinigame is { } room)
        {
            _panel.LoadPopUp(
                new(NetworkError, "Сервер недоступен. Проверьте интернет-соединение и попробуйте ещё раз.")
                {
                    Button = "Выйти",
                    OnButton = room.ExitHard,
                    OnClose = room.ExitHard,
                    Phrase = AudioDictors.Modal_25,
                }
            );
            return;
        }

        Load(
            NetworkError,
            "Сервер недоступен. Необходимо перезагрузить приложение.",
            CloseApp,
            "Выйти из игры",
            ButtonColor.green,
            withWarningImg: false
        );
    }

    /// <summary>The page behind stays as it is: somebody may be writing there.</summary>
    private void ShowToParents()
    {
        // With two answers the view hides the cross, so OnClose isn't set. IsGrave gives Enter to
        // "try again" and not to the button that leaves the page.
        _panel.LoadPopUp(
            new(NetworkError, "Сервер недоступен. Проверьте интернет-соединение и попробуйте ещё раз.")
            {
                Button = "К занятиям",
                Color = ButtonColor.orange,
                OnButton = () => ShowOnDesk().Unawaited(),
                Additional = new("Повторить попытку", ButtonColor.bigGreen, Close),
                IsGrave = true,
                ShowWarning = true,
            }
        );
        SetShown(true);
    }

    private void ShowAtLessons()
    {
        // The game ends first, whichever message follows, even if none does.
        if (_around.Game.Value is { } game && game.IsPlaying())
            game.Exit();

        // A silent server brings no message: the desk goes on with what is downloaded.
        if (_around.Api.IsServerSilent)
        {
            GoOnWithWhatIsHere();
            return;
        }

        // The cases go from best to worst for the current lessons, and a missing Offline
        // controller falls through to "nothing found": null is neither true nor a list with a
        // count above 0.
        if (_around.Offline?.IsDownloaded == true)
        {
            Load(
                NetworkError,
                "Сервер недоступен. Включён оффлайн режим.",
                ContinueOffline,
                Ok,
                ButtonColor.orange,
                withWarningImg: true
            );
        }
        else if (_around.Offline?.GetChildrenInfos() is not { Count: > 0 })
        {
            // If the network returns while this message is up, the fixed step closes it and loads
            // the scene anew, now with the network.
            _reloadScene = true;
            _panel.LoadPopUp(
                new(
                    NetworkError,
                    "Сервер недоступен. Загруженных материалов для занятий без доступа к сети не найдено."
                )
                {
                    Button = CloseAppButton,
                    Color = ButtonColor.orange,
                    OnButton = CloseApp,
                    Additional = new("Повторить попытку", ButtonColor.bigGreen, Close),
                    IsGrave = true,
                    ShowWarning = true,
                }
            );
        }
        else if (Is(SceneNames.ZazoDuvaZado))
        {
            Load(
                NetworkError,
                "Отсутствует интернет-соединение.\nПроверить для каких учеников загружен контент для работы без доступа к сети?",
                () => _around.FindInScenes<IChangeUserPopup>()?.OpenChangeUserPopupOffline(),
                Ok,
                ButtonColor.orange,
                withWarningImg: true
            );
        }
        else
        {
            // Some children have materials, but the choice among them is made at the desk. Once it
            // has loaded, ShowError runs again and takes the branch above.
            ShowOnDesk().Unawaited();
        }
        SetShown(true);
    }

    /// <summary>Somebody has just chosen to, and need not hear that the school is gone.</summary>
    private void GoOnWithWhatIsHere() =>
        _life.Run(async ended =>
        {
            while (_around.Fade.IsClosed || _around.Wheel.IsShown)
                await Task.Delay(s_sceneCheck, _clock, ended); // a child may just be coming
            // Things may have changed during the wait: the network may be back, or the user may
            // have left the desk.
            if (_around.Api.IsNetworkAvailable || !Is(SceneNames.ZazoDuvaZado))
                return;

            TellWhoCanStudy();
            var child = _around.Child.Value?.ID;
            // Asks for another child only if the current one has nothing downloaded. With child 7
            // and materials for 3 and 9, Exists gives false and the choice opens; without an
            // Offline controller the comparison is null != true, and it opens too.
            if (child is not null && _around.Offline?.GetChildrenInfos().Exists(info => info.ChildID == child) != true)
                _around.FindInScenes<IChangeUserPopup>()?.OpenChangeUserPopupOffline();
        });

    /// <summary>More children with the network than without it, and no message may have told of the change.</summary>
    private void TellWhoCanStudy() => OnShowChanged?.Invoke();

    private async Task ShowOnDesk()
    {
        // Only a load that reports true leads to the message.
        if (await _around.Fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription()))
            ShowError();
    }

    /// <summary>
    /// For messages whose cross quits the program. CloseQuits takes Escape away from that cross, so
    /// a stray key doesn't end the program.
    /// </summary>
    private void Load(
        string titleText,
        string messageText,
        Action buttonAction,
        string buttonText,
        ButtonColor buttonColor,
        bool withWarningImg
    ) =>
        _panel.LoadPopUp(
            new(titleText, messageText)
            {
                Button = buttonText,
                Color = buttonColor,
                OnButton = buttonAction,
                OnClose = CloseApp,
                CloseQuits = true,
                ShowWarning = withWarningImg,
            }
        );

    private void ShowAfterLeaving(SceneNames scene)
    {
        if (_isWaiting)
            return;

        _isWaiting = true;
        Logger.Log("Wait for leaving menu");
        _life.Run(async ended =>
        {
            while (Is(scene))
                await Task.Delay(s_sceneCheck, _clock, ended);
            // Lowered before asking again: leaving the splash screen may lead to a wait in the
            // main menu, which a raised flag would refuse.
            _isWaiting = false;
            ShowErrorIfOffline();
        });
    }

    /// <summary>"Try again".</summary>
    private void Close()
    {
        // first: without a network the desk would begin anew with nothing on it
        _reloadScene = false;
        // The message is closed by the next fixed step, which also lowers IsShown and tells the
        // listeners.
        _closeErrorPopUp = true;
        // A second press within the 5 seconds closes the message but starts no second countdown.
        if (_triesAgain)
            return; // else the desk would begin anew under a child that has gone on

        _triesAgain = true;
        _life.Run(async ended =>
        {
            Logger.Log("Wait And Show Again");
            // Held to the end of the task, so through the reload as well.
            using var turning = _around.Wheel.ShowLoadWheel();
            await Task.Delay(s_waitTime, _clock, ended);
            _triesAgain = false;
            // After 5 seconds the message returns if the network hasn't. Otherwise the scene loads
            // anew, except the settings, where a reload would lose what is being written.
            if (!_around.Api.IsNetworkAvailable)
                ShowError();
            else if (!Is(SceneNames.GameSettings))
                await ReloadScene();
        });
    }

    private void ContinueOffline()
    {
        // Away from the desk it is enough to go there; at the desk the current child is chosen
        // again, and without a child or a user nothing happens.
        if (!Is(SceneNames.ZazoDuvaZado))
        {
            _around.Fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription()).Unawaited();
            return;
        }

        if (_around.Child.Value is not { } child || _around.User.Value is not { } user)
            return;
        _life.Run(_ => user.SetCurrentChild(child.ID));
        AmplitudeService.LogEvent("Child_Selected");
    }

    private Task ReloadScene()
    {
        _reloadScene = false;
        return _around.Scenes.Load(ActiveScene);
    }

    private void CloseApp()
    {
        Logger.Log("Quit");
        _around.Device.Quit();
    }

    private void ShowErrorIfOffline()
    {
        if (!_around.Api.IsNetworkAvailable)
            ShowError();
    }

    private void SetShown(bool isShown)
    {
        // Only hiding what isn't shown is silent. Showing twice in a row raises the event twice.
        if (!isShown && !IsShown)
            return;
        IsShown = isShown;
        OnShowChanged?.Invoke();
    }

    /// <summary>
    /// Scenes are told apart by the enum's description, the same text that LoadLevel gets, so the
    /// two must match the scene names.
    /// </summary>
    private bool Is(SceneNames scene) => ActiveScene == scene.GetDescription();
}
