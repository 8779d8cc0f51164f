using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The account's children. A tap on one opens its card.</summary>
public sealed class StudentsViewState : ParentsPage, IFoldingPage
{
    private const int MostChildren = 3;

    private readonly ICurrentCoreGetter<IUser> _currentUser;
    private readonly StudentInfoViewState _studentInfo;
    private readonly IPopUp _popUp;
    private readonly ColumnPanel _parentOfChildrens;
    private readonly PressButton _addChildButton;

    public StudentsViewState(
        SceneLife life,
        OpenPage open,
        ICurrentCoreGetter<IUser> currentUser,
        StudentInfoViewState studentInfo,
        Lazy<AddStudentViewState> addChild,
        IPopUp popUp
    )
        : base(life, open, layout: "Students")
    {
        _currentUser = currentUser;
        _studentInfo = studentInfo;
        _popUp = popUp;
        _parentOfChildrens = Find<ColumnPanel>("ParentOfChildrens");
        _addChildButton = Find<PressButton>("AddChildButton");
        _addChildButton.Click += (_, _) => addChild.Value.ShowSelf();
    }

    void IFoldingPage.Fold(bool isNarrow) => Find<Widget>("List").Width = isNarrow ? 1144 : 1492;

    /// <summary>Goes on to the current child's card, as a tap on the child does.</summary>
    /// <param name="changesProgram">And there to the choice of another programme.</param>
    public void OpenCurrent(bool changesProgram) =>
        Run(async _ =>
        {
            if (_currentUser.Value?.CurrentChild is not { } child)
                return;
            await Select(child);
            if (changesProgram && _studentInfo.IsContentActive)
                _studentInfo.ChangeProgram();
        });

    protected override void ContentActivated()
    {
        base.ContentActivated();
        var children = _currentUser.Value?.Children ?? [];
        _addChildButton.Visible = children.Count < MostChildren;
        _parentOfChildrens.Widgets.Clear();
        foreach (var child in children)
            _parentOfChildrens.Widgets.Add(new ChildItem(child, chosen => Run(_ => Select(chosen))).Content);
    }

    private async Task Select(IChild child)
    {
        if (_currentUser.Value is not { } user)
            return;
        // also the one that is current: it may have been in an additional programme, and has won and bought since
        if (
            await user.SetCurrentChild(child.ID)
            || child is { CurrentCourse.IsMain: true } && child == user.CurrentChild
        )
            _studentInfo.ShowSelf();
        else
            _popUp.ShowNoNetwork();
    }
}
