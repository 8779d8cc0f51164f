using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The program can't do what was asked for; support can.</summary>
public sealed class SupportErrorPopup : WindowBase
{
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly RequiredVerificatedEmailPopup _requiredEmail;
    private readonly SupportPopup _supportPopup;
    private SupportPopupData _data = new();

    public SupportErrorPopup(
        SceneLife life,
        ICurrentCoreGetter<IUser> user,
        RequiredVerificatedEmailPopup requiredEmail,
        SupportPopup supportPopup
    )
        : base(life, layout: "SupportError")
    {
        _user = user;
        _requiredEmail = requiredEmail;
        _supportPopup = supportPopup;
        Find<PressButton>("WriteSupportButton").Click += (_, _) => TryGoToWriteSupport();
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    /// <param name="letter">What the parent will probably write.</param>
    public void OpenErrorPopup(string message, SupportPopupData letter)
    {
        _data = letter;
        Find<TextLabel>("MessageText").Text = message;
        ShowSelf();
    }

    /// <summary>Nobody could answer a guest.</summary>
    private void TryGoToWriteSupport()
    {
        LeavePanel();
        if (_user.Value?.EMail?.Contains("guest") == true)
            _requiredEmail.ShowSelf();
        else
            _supportPopup.Open(_data);
    }
}
