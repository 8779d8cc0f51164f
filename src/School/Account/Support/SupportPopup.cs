using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A letter to support that another screen has begun. It closes when it is sent.</summary>
public sealed class SupportPopup : WindowBase
{
    private readonly ICurrentCoreGetter<IUser> _currentUser;
    private readonly SupportLetter _letter;

    public SupportPopup(
        SceneLife life,
        ICurrentCoreGetter<IUser> currentUser,
        ApiService api,
        IPopUp popUp,
        ILoadWheel wheel,
        ILetters? letters = null
    )
        : base(life, layout: "SupportPopup")
    {
        _currentUser = currentUser;
        _letter = Find<SupportLetter>("Letter");
        _letter.Construct(api, popUp, wheel, letters);
        _letter.Sending += () => Run(_ => _letter.Send(LeavePanel));
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    public void Open(SupportPopupData data)
    {
        if (_letter.Text == new LetterText()) // else the window was closed before its letter was sent
            _letter.Text = new(
                data.MessageSubject,
                data.CategoryValue,
                $"UserId: {_currentUser.Value?.ID}. {data.SupportMessage}"
            );
        ShowSelf();
    }
}
