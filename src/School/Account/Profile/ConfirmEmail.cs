using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Sends the letter that confirms the parent's address once more.</summary>
public sealed class ConfirmEmail : WindowBase
{
    private readonly ApiService _api;
    private readonly IPopUp _popUp;
    private readonly ILoadWheel _wheel;

    public ConfirmEmail(SceneLife life, ApiService api, IPopUp popUp, ILoadWheel wheel)
        : base(life, layout: "ConfirmEmail")
    {
        _api = api;
        _popUp = popUp;
        _wheel = wheel;
        Find<PressButton>("SendEmailButton").Click += (_, _) => Run(Send);
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    private async Task Send(CancellationToken sceneEnded)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            var answer = await _api.SendEmailConfirmation(sceneEnded);
            answer.ThrowIfRefused();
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
