using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>An account begins with a child.</summary>
public sealed class AddFirstChildViewState : AddChildViewState
{
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly RegisterFinishViewState _registerFinish;

    public AddFirstChildViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        IChannelUI_Effects effects,
        AfterSignIn afterSignIn,
        RegistrationEditAlert reminders,
        ILoadWheel wheel,
        IPopUp popUp,
        Clock clock,
        Lazy<ChooseUserViewState> chooseUser,
        RegisterFinishViewState registerFinish
    )
        : base(life, api, effects, afterSignIn, reminders, wheel, popUp, clock, layout: "AddChild", "AvatarItem")
    {
        _chooseUser = chooseUser;
        _registerFinish = registerFinish;
        land.Turned += () => Arrange(land.IsUpright);
        Arrange(land.IsUpright);
    }

    public override void BackButtonAction() => SwitchPanel(_chooseUser.Value);

    protected override void Leave() => SwitchPanel(_registerFinish);

    /// <summary>The animals stand beside the name; an upright phone has room for them only below.</summary>
    private void Arrange(bool isUpright)
    {
        var (panel, who, animal) = (Find<Panel>("_panel"), Find<Widget>("_who"), Find<Widget>("_animal"));
        (panel.Width, panel.Height) = isUpright ? (860, 1510) : (1500, 870);
        who.HorizontalAlignment = isUpright ? HorizontalAlignment.Center : HorizontalAlignment.Left;
        animal.HorizontalAlignment = isUpright ? HorizontalAlignment.Center : HorizontalAlignment.Right;
        animal.Top = isUpright ? 590 : 8;
        Find<PressButton>("AddNewChildButton").HorizontalAlignment = who.HorizontalAlignment;
    }
}
