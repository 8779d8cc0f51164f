using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>"Who studies today?" Asked on coming to the desk and on returning to the program, if there is a choice.</summary>
public sealed class ChangeUserPopup : WindowBase, IChangeUserPopup, IDisposable
{
    private static readonly TimeSpan s_userCheck = TimeSpan.FromMilliseconds(100);
    private static readonly TimeSpan s_reportTime = TimeSpan.FromSeconds(2);

    private readonly ICurrentCoreGetter<IUser> _currentUserHolder;
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly SwipeScreens _swipeScreens;
    private readonly LessonsRoadView _lessonsRoadView;
    private readonly ApiService _api;
    private readonly AutoLogInService _autoLogIn;
    private readonly IFadeLogic _fade;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Clock _clock;
    private readonly WidgetMotions _motions;
    private readonly ConnectErrorPopUp _connectError;
    private readonly IOfflineController _offlineController;
    private readonly SpendTimePlaying _spendTimePlaying;
    private readonly FullscreenVideoPopup _video;
    private readonly HorizontalStackPanel _childsParent;
    private readonly PressButton _closeButton;
    private readonly List<UserLabel> _myUsers = [];
    private bool _isChoosing;

    public ChangeUserPopup(
        SceneLife life,
        ICurrentCoreGetter<IUser> currentUserHolder,
        ICurrentCoreGetter<IChild> currentChildHolder,
        SwipeScreens swipeScreens,
        LessonsRoadView lessonsRoadView,
        ApiService api,
        AutoLogInService autoLogIn,
        IFadeLogic fade,
        ILoadWheel wheel,
        Clock clock,
        WidgetMotions motions,
        ConnectErrorPopUp connectError,
        IOfflineController offlineController,
        SpendTimePlaying spendTimePlaying,
        FullscreenVideoPopup video,
        CheckProfileAccessPopup accessPopup,
        IPopUp popUp
    )
        : base(life, layout: "ChangeUser")
    {
        _currentUserHolder = currentUserHolder;
        _currentChildHolder = currentChildHolder;
        _swipeScreens = swipeScreens;
        _lessonsRoadView = lessonsRoadView;
        _api = api;
        _autoLogIn = autoLogIn;
        _fade = fade;
        _wheel = wheel;
        _popUp = popUp;
        _clock = clock;
        _motions = motions;
        _connectError = connectError;
        _offlineController = offlineController;
        _spendTimePlaying = spendTimePlaying;
        _video = video;
        _childsParent = Find<HorizontalStackPanel>("_childsParent");
        _closeButton = Find<PressButton>("closeButton");
        _closeButton.Click += (_, _) => LeavePanel();
        connectError.OnShowChanged += OnNetworkErrorShown;
        Find<PressButton>("GameSettingsButton").Click += (_, _) =>
        {
            if (!api.IsNetworkAvailable)
            {
                popUp.ShowNoNetwork();
                return;
            }
            AmplitudeService.LogEvent("Parent_Access_Selected");
            LeavePanel();
            accessPopup.OpenAndSetNextAction(0, isMain: false, 0, panelToReturn: this);
        };
    }

    /// <summary>While one of them is open, a return to the program does not ask who studies.</summary>
    public List<WindowBase> ScreensToCheckOnPause { get; } = [];

    public void Dispose() => _connectError.OnShowChanged -= OnNetworkErrorShown;

    public void OpenChangeUserPopup(bool forFocus, int currentUserId) =>
        Run(ended => CheckShowRules(forFocus, currentUserId, ended));

    /// <param name="isFocus">Back from outside the desk: ask even if the child was just in its room.</param>
    /// <param name="currentUserId">The child to take instead of asking, or -1.</param>
    public async Task CheckShowRules(bool isFocus, int currentUserId, CancellationToken ended)
    {
        if (IsContentActive)
            return;

        _swipeScreens.HideObjects();
        while (_currentUserHolder.Value is null)
            await Task.Delay(s_userCheck, _clock, ended);

        var user = _currentUserHolder.Value;
        var isFromRoom = _fade.PreviousSceneName == SceneNames.MyRoom.GetDescription();
        switch (user.Children)
        {
            case []:
                await _autoLogIn.OpenFirstScene(); // there a first child can be added
                break;
            case [_, _, ..] when !isFromRoom || isFocus:
                if (currentUserId == -1)
                    Open(withCloseButton: false);
                else
                    await TakeUnasked(user, currentUserId);
                break;
            case [var only]:
                await TakeUnasked(user, only.ID);
                break;
            default:
                await ReturnToRoad();
                break;
        }
    }

    public void OpenChangeUserPopupManually()
    {
        AmplitudeService.LogEvent("Open_Change_User");
        Open(withCloseButton: true);
    }

    public void OpenChangeUserPopupOffline() => Open(withCloseButton: false);

    /// <summary>Without a network only children whose lessons are on the device can study.</summary>
    public void LoadChildAvatars()
    {
        _childsParent.Widgets.Clear();
        _myUsers.Clear();
        foreach (var child in _currentUserHolder.Value?.Children.Where(CanStudy) ?? [])
        {
            var label = new UserLabel(child, _myUsers.Count, OnUserBtnClick);
            label.SelectUser(child == _currentChildHolder.Value);
            _myUsers.Add(label);
            _childsParent.Widgets.Add(label.Content);
        }
        if (_myUsers.Count == 0)
            LeavePanel();
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        LoadChildAvatars();
        for (var i = 0; i < _myUsers.Count; i++)
            Appear(_myUsers[i].Content, after: i * 0.08f);
    }

    protected override void OnAppPaused(bool onPause)
    {
        if (!onPause && !_video.IsShown && !ScreensToCheckOnPause.Exists(screen => screen.IsContentActive))
            OpenChangeUserPopup(forFocus: true, -1);
    }

    private void Open(bool withCloseButton)
    {
        _closeButton.Visible = withCloseButton && _currentChildHolder.Value is not null;
        ShowSelf();
    }

    private void Appear(Widget card, float after)
    {
        card.Visible = false;
        Run(async ended =>
        {
            await Task.Delay(TimeSpan.FromSeconds(after), _clock, ended);
            await _motions.PopIn(card, ended);
        });
    }

    private void OnUserBtnClick(UserLabel selectedUser)
    {
        if (_isChoosing)
            return;

        Select(selectedUser.Child);
        Run(async _ =>
        {
            _isChoosing = true;
            try
            {
                if (_currentUserHolder.Value is { } user && await SetCurrentChild(user, selectedUser.Child.ID))
                    LeavePanel();
                else
                    Select(_currentChildHolder.Value);
            }
            finally
            {
                _isChoosing = false;
            }
        });
    }

    private void Select(IChild? child)
    {
        foreach (var label in _myUsers)
            label.SelectUser(label.Child == child);
    }

    /// <summary>If the server doesn't give the child, the road of before comes back, or its picture to tap.</summary>
    private async Task TakeUnasked(IUser user, int id)
    {
        if (await SetCurrentChild(user, id))
            return;

        if (_currentChildHolder.Value is null)
            Open(withCloseButton: false);
        else
            _swipeScreens.ShowObjects();
    }

    private async Task<bool> SetCurrentChild(IUser user, int id)
    {
        AmplitudeService.LogEvent("Child_Selected");
        using var wheel = _wheel.ShowLoadWheel();
        _spendTimePlaying.StopSpentTimeCounter(); // what was played so far is the other child's
        await Task.WhenAny(_spendTimePlaying.Report, Task.Delay(s_reportTime, _clock));
        MemoryCleaner.ClearMemory(); // sign-in and greeting are over; the wheel hides the short pause
        if (await user.SetCurrentChild(id))
            return true;
        if (_api.IsNetworkAvailable) // else that is said already
            _popUp.Show(
                new("Ошибка", "Не удалось открыть уроки ученика. Попробуйте ещё раз.") { Color = ButtonColor.orange }
            );
        return false;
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
            await TakeUnasked(_currentUserHolder.Value!, child.ID); // the main course again
        }
    }

    private void OnNetworkErrorShown()
    {
        if (IsContentActive)
            LoadChildAvatars();
        else if (!_connectError.IsShown && _currentChildHolder.Value is null)
            OpenChangeUserPopup(forFocus: false, -1); // nobody could be chosen before
    }

    private bool CanStudy(IChild child) =>
        _api.IsNetworkAvailable
        || _offlineController.GetChildrenInfos().Exists(info => info.ChildID == child.ID)
            && child.Courses.Exists(course => course is { IsMain: true, Weeks.Count: > 0 });
}
