using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Sends the letter that confirms the parent's address once more. Where none can be sent, it is not needed.</summary>
public sealed class ConfirmEmail : WindowBase
{
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly ApiService _api;
    private readonly IPopUp _popUp;
    private readonly ILoadWheel _wheel;
    private readonly ILetters? _letters;

    public ConfirmEmail(
        SceneLife life,
        ICurrentCoreGetter<IUser> user,
        ApiService api,
        IPopUp popUp,
        ILoadWheel wheel,
        ILetters? letters = null
    )
        : base(life, layout: "ConfirmEmail")
    {
        _user = user;
        _api = api;
        _popUp = popUp;
        _wheel = wheel;
        _letters = letters;
        var button = Find<PressButton>("SendEmailButton");
        button.Click += (_, _) => Run(Send);
        if (letters?.StayHere == true)
        {
            Find<TextLabel>("Explanation").Text = "Школа работает на этом компьютере и обойдётся без письма.";
            button.Text = "Подтвердить";
        }
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    private async Task Send(CancellationToken sceneEnded)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            var answer = await _api.SendEmailConfirmation(sceneEnded);
            answer.ThrowIfRefused();
            if (_letters?.StayHere == true && _user.Value is { EMail: { } email } user)
            {
                await _letters.FollowConfirmation(email);
                var profile = await _api.GetUser(sceneEnded);
                profile.ThrowIfRefused();
                user.EMailVerified = profile.Data?.EmailVerified == true;
                LeavePanel();
                return;
            }
            LeavePanel();
            _popUp.Show(new("Письмо отправлено", "Откройте его и перейдите по ссылке."));
        }
        catch (RequestException e)
        {
            _popUp.Show(new("Подтверждение почты", e.Refusal?.Reasons ?? "Не удалось связаться со школой."));
        }
    }
}

/// <summary>What was asked for needs a confirmed address; the profile is where to get one.</summary>
public sealed class RequiredVerificatedEmailPopup : WindowBase
{
    public RequiredVerificatedEmailPopup(SceneLife life, Lazy<HeaderViewState> menu)
        : base(life, layout: "RequiredEmail")
    {
        Find<PressButton>("confirmButton").Click += (_, _) =>
        {
            LeavePanel();
            menu.Value.Open(ParentsTab.Profile);
        };
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }
}
