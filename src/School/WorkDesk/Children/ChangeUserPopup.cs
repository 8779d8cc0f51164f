using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>"Who studies today?" Each child is a picture to tap; beside them is the way to the parents' area.</summary>
public sealed class ChangeUserPopup : WindowBase
{
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly ChildChooser _chooser;
    private readonly TimeProvider _time;
    private readonly WidgetMotions _motions;
    private readonly HorizontalStackPanel _childsParent;
    private readonly PressButton _closeButton;
    private readonly List<UserLabel> _myUsers = [];

    public ChangeUserPopup(
        SceneLife life,
        ICurrentCoreGetter<IChild> currentChildHolder,
        ChildChooser chooser,
        TimeProvider time,
        WidgetMotions motions,
        CheckProfileAccessPopup accessPopup,
        ApiService api,
        IPopUp popUp
    )
        : base(life, layout: "ChangeUser")
    {
        _currentChildHolder = currentChildHolder;
        _chooser = chooser;
        _time = time;
        _motions = motions;
        _childsParent = Find<HorizontalStackPanel>("_childsParent");
        _closeButton = Find<PressButton>("closeButton");
        _closeButton.Click += (_, _) => LeavePanel();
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

    /// <param name="withCloseButton">The current child may stay, if there is one.</param>
    public void Open(bool withCloseButton)
    {
        _closeButton.Visible = withCloseButton && _currentChildHolder.Value is not null;
        ShowSelf();
    }

    public void OpenChangeUserPopupManually()
    {
        AmplitudeService.LogEvent("Open_Change_User");
        Open(withCloseButton: true);
    }

    /// <summary>Closes the window if nobody can study.</summary>
    public void LoadChildAvatars()
    {
        _childsParent.Widgets.Clear();
        _myUsers.Clear();
        foreach (var child in _chooser.Candidates)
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

    private void Appear(Widget card, float after)
    {
        card.Visible = false;
        Run(async ended =>
        {
            await Task.Delay(TimeSpan.FromSeconds(after), _time, ended);
            await _motions.PopIn(card, ended);
        });
    }

    private void OnUserBtnClick(UserLabel selectedUser)
    {
        Select(selectedUser.Child);
        Run(async _ =>
        {
            if (await _chooser.SetCurrentChild(selectedUser.Child.ID))
                LeavePanel();
            else
                Select(_currentChildHolder.Value);
        });
    }

    private void Select(IChild? child)
    {
        foreach (var label in _myUsers)
            label.SelectUser(label.Child == child);
    }
}
