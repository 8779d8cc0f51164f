using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// Sees to it that there is a current child on coming to the desk and on returning to the program. It asks only if there
/// is a choice.
/// </summary>
public sealed class WhoStudies : IChangeUserPopup, IPausable, IDisposable
{
    private static readonly TimeSpan s_userCheck = TimeSpan.FromMilliseconds(100);

    private readonly SceneLife _life;
    private readonly ICurrentCoreGetter<IUser> _currentUserHolder;
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly ChildChooser _chooser;
    private readonly ChangeUserPopup _popup;
    private readonly SwipeScreens _swipeScreens;
    private readonly LessonsRoadView _lessonsRoadView;
    private readonly AutoLogInService _autoLogIn;
    private readonly IFadeLogic _fade;
    private readonly TimeProvider _time;
    private readonly ConnectErrorPopUp _connectError;
    private readonly FullscreenVideoPopup _video;

    public WhoStudies(
        SceneLife life,
        ICurrentCoreGetter<IUser> currentUserHolder,
        ICurrentCoreGetter<IChild> currentChildHolder,
        ChildChooser chooser,
        ChangeUserPopup popup,
        SwipeScreens swipeScreens,
        LessonsRoadView lessonsRoadView,
        AutoLogInService autoLogIn,
        IFadeLogic fade,
        TimeProvider time,
        ConnectErrorPopUp connectError,
        FullscreenVideoPopup video
    )
    {
        _life = life;
        _currentUserHolder = currentUserHolder;
        _currentChildHolder = currentChildHolder;
        _chooser = chooser;
        _popup = popup;
        _swipeScreens = swipeScreens;
        _lessonsRoadView = lessonsRoadView;
        _autoLogIn = autoLogIn;
        _fade = fade;
        _time = time;
        _connectError = connectError;
        _video = video;
        connectError.OnShowChanged += OnNetworkErrorShown;
    }

    /// <summary>While one of them is open, a return to the program does not ask who studies.</summary>
    public List<WindowBase> ScreensToCheckOnPause { get; } = [];

    public void Dispose() => _connectError.OnShowChanged -= OnNetworkErrorShown;

    public void OpenChangeUserPopup(bool forFocus, int currentUserId) =>
        _life.Run(ended => CheckShowRules(forFocus, currentUserId, ended));

    public void OpenChangeUserPopupOffline() => _popup.Open(withCloseButton: false);

    void IPausable.OnPaused() { }

    void IPausable.OnResumed()
    {
        if (!_video.IsShown && !ScreensToCheckOnPause.Exists(screen => screen.IsContentActive))
            OpenChangeUserPopup(forFocus: true, -1);
    }

    private async Task CheckShowRules(bool isFocus, int currentUserId, CancellationToken ended)
    {
        if (_popup.IsContentActive)
            return;

        _swipeScreens.HideObjects();
        while (_currentUserHolder.Value is null)
            await Task.Delay(s_userCheck, _time, ended);

        var isFromRoom = _fade.PreviousSceneName == SceneNames.MyRoom.GetDescription();
        switch (_currentUserHolder.Value.Children)
        {
            case []:
                await _autoLogIn.OpenFirstScene(); // there a first child can be added
                break;
            case [_, _, ..] when !isFromRoom || isFocus:
                if (currentUserId == -1)
                    _popup.Open(withCloseButton: false);
                else
                    await TakeUnasked(currentUserId);
                break;
            case [var only]:
                await TakeUnasked(only.ID);
                break;
            default:
                await ReturnToRoad();
                break;
        }
    }

    /// <summary>If the server doesn't give the child, the road of before comes back, or its picture to tap.</summary>
    private async Task TakeUnasked(int id)
    {
        if (await _chooser.SetCurrentChild(id))
            return;

        if (_currentChildHolder.Value is null)
            _popup.Open(withCloseButton: false);
        else
            _swipeScreens.ShowObjects();
    }

    private async Task ReturnToRoad()
    {
        if (_currentChildHolder.Value is not { } child)
            return;

        if (child.GetMainCourse()?.ID == child.CurrentCourse?.ID)
        {
            _lessonsRoadView.CreateNewRoad();
            _swipeScreens.ShowObjects();
        }
        else
        {
            await TakeUnasked(child.ID); // the main course again
        }
    }

    private void OnNetworkErrorShown()
    {
        if (_popup.IsContentActive)
            _popup.LoadChildAvatars();
        else if (!_connectError.IsShown && _currentChildHolder.Value is null)
            OpenChangeUserPopup(forFocus: false, -1); // nobody could be chosen before
    }
}
