using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The first question to a parent: a new account, or one that exists?</summary>
public sealed class ChooseUserViewState : SignInWindow
{
    private readonly IDevice _device;
    private readonly Widget _vpnInfoContainer;
    private readonly Widget _vpnInfoPanel;
    private readonly Widget _vpnInfoText;

    public ChooseUserViewState(
        SceneLife life,
        SignInLand land,
        IDevice device,
        Lazy<RegisterWebViewState> newAccount,
        Lazy<LoginWebViewState> emailAuthorization,
        Lazy<LoginGuestViewState> guest,
        LoginAppleViewState apple,
        AfterSignIn afterSignIn,
        Lazy<AddFirstChildViewState> addChild
    )
        : base(life, land, layout: "ChooseUser")
    {
        _device = device;
        _vpnInfoContainer = Find<Panel>("_vpnInfoContainer");
        _vpnInfoPanel = Find<Panel>("_vpnInfoPanel");
        _vpnInfoText = Find<TextLabel>("_vpnInfoTextAndroidObject");

        Find<PressButton>("NewAccountButton").Click += (_, _) => Leave("New_User", newAccount.Value);
        Find<PressButton>("AccountExistsButton").Click += (_, _) => Leave("Own_Account", emailAuthorization.Value);
        Find<PressButton>("GuestButton").Click += (_, _) =>
        {
            AmplitudeService.LogEvent("Ios_Guest");
            guest.Value.ShowSelf();
        };
        var appleButton = Find<PressButton>("appleIdLoginButton");
        appleButton.Visible = apple.IsAvailable;
        appleButton.Click += (_, _) =>
            Run(async sceneEnded =>
            {
                if (!await apple.LogIn(sceneEnded))
                    return;
                if (afterSignIn.HasChildren)
                    await afterSignIn.OpenDesk();
                else
                    SwitchPanel(addChild.Value);
            });
        Find<PressButton>("_vpnInformationButton").Click += (_, _) => _vpnInfoPanel.Visible = !_vpnInfoPanel.Visible;
    }

    public override void OnCreated()
    {
        base.OnCreated();
        // a phone has no room for the hint, only for the way to it
        var isPhone = _device.GetDeviceType() == DeviceKind.Phone;
        _vpnInfoContainer.Visible = isPhone;
        _vpnInfoText.Visible = !isPhone;
    }

    private void Leave(string eventType, WindowBase next)
    {
        AmplitudeService.LogEvent(eventType);
        SwitchPanel(next);
    }
}
