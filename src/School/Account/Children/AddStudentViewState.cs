using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>One more child of the account.</summary>
public sealed class AddStudentViewState : AddChildViewState, IFoldingPage, IDisposable
{
    private readonly OpenPage _open;
    private readonly FormDraft<ChildInfo> _draft;
    private readonly IUser? _user;
    private readonly StudentsViewState _students;

    public AddStudentViewState(
        SceneLife life,
        OpenPage open,
        ApiService api,
        NewChild newChild,
        IChannelUI_Effects effects,
        EditAlert reminders,
        ILoadWheel wheel,
        IPopUp popUp,
        Clock clock,
        FormDraft<ChildInfo> draft,
        ICurrentCoreGetter<IUser> currentUser,
        StudentsViewState students
    )
        : base(life, api, newChild, effects, reminders, wheel, popUp, clock, layout: "AddStudent", "CalmAvatarItem")
    {
        _open = open;
        (_draft, _user) = (draft, currentUser.Value);
        _students = students;
        Find<PressButton>("StudentsButton").Click += (_, _) => students.ShowSelf();
        if (draft.Of(_user) is { } begun)
            Child = begun;
    }

    public void Dispose() => _draft.Keep(_user, Child);

    void IFoldingPage.Fold(bool isNarrow)
    {
        var (card, animals) = (Find<Widget>("Card"), Find<Widget>("Animals"));
        (card.Width, card.Height) = isNarrow ? (1144, 1240) : (1492, 760);
        (animals.Left, animals.Top) = isNarrow ? (8, 610) : (800, 0);
    }

    protected override void ContentActivated()
    {
        _open.Take(this);
        base.ContentActivated();
    }

    protected override void Leave() => _students.ShowSelf();
}
