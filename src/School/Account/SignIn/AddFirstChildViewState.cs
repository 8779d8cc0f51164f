/*
 * Gives the common form for adding a child the ways out that fit the first one. Leave goes on to
 * the end of the registration, while the back button asks whether to sign out and, if that
 * succeeds, leads to the choice of user. Arrange fits the form to an upright or a wide screen,
 * once at the start and again at each turn.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>An account begins with a child.</summary>
public sealed class AddFirstChildViewState : AddChildViewState
{
    private readonly SignOut _signOut;
    private readonly IPopUp _popUp;
    /// <summary>
    /// Its value is asked for only when the parent confirms signing out.
    /// </summary>
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly RegisterFinishViewState _registerFinish;

    public AddFirstChildViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        NewChild newChild,
        IChannelUI_Effects effects,
        SignOut signOut,
        RegistrationEditAlert reminders,
        ILoadWheel wheel,
        IPopUp popUp,
        Clock clock,
        Lazy<ChooseUserViewState> chooseUser,
        RegisterFinishViewState registerFinish
    )
        : base(life, api, newChild, effects, reminders, wheel, popUp, clock, layout: "AddChild", "AvatarItem")
    {
        _signOut = signOut;
        _popUp = popUp;
        _chooseUser = chooseUser;
        _registerFinish = registerFinish;
        // The event tells only of later turns, so the call below does the first arranging.
        land.Turned += () => Arrange(land.IsUpright);
        Arrange(land.IsUpright);
    }

    /// <summary>Behind this form somebody is signed in already.</summary>
    public override void BackButtonAction() =>
        _popUp.Show(
            new("Выйти из аккаунта?", "Чтобы начать заниматься, осталось только добавить ребёнка.")
            {
                Button = "Выйти",
                Color = ButtonColor.orange,
                OnButton = () => Run(_ => SignOutTo(_chooseUser.Value)),
                Additional = new("Остаться", ButtonColor.bigGreen),
                IsGrave = true,
            }
        );

    protected override void Leave() => SwitchPanel(_registerFinish);

    private async Task SignOutTo(WindowBase entry)
    {
        // A sign-out that did not succeed ends here, before Clear and the switch, so the parent
        // stays on this form.
        if (!await _signOut.LogOut())
            return;
        Clear();
        SwitchPanel(entry);
    }

    /// <summary>The animals stand beside the name; an upright phone has room for them only below.</summary>
    private void Arrange(bool isUpright)
    {
        // Each property set here gets a value for both positions, so turning the phone there and
        // back restores the earlier look. One that is set for a single position would stay wrong
        // after the next turn.
        var (panel, who, animal) = (Find<Panel>("_panel"), Find<Widget>("_who"), Find<Widget>("_animal"));
        (panel.Width, panel.Height) = isUpright ? (860, 1510) : (1500, 870);
        who.HorizontalAlignment = isUpright ? HorizontalAlignment.Center : HorizontalAlignment.Left;
        animal.HorizontalAlignment = isUpright ? HorizontalAlignment.Center : HorizontalAlignment.Right;
        // Upright, both parts are centred, so the animal has to go down by 590 to stand below the
        // name; otherwise they keep to opposite sides and 8 is enough.
        animal.Top = isUpright ? 590 : 8;
        Find<PressButton>("AddNewChildButton").HorizontalAlignment = who.HorizontalAlignment;
    }
}
