using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A long text of the school that a parent agrees to. It is fetched once.</summary>
public abstract class ServerTextWindow : WindowBase
{
    private readonly ILoadWheel _wheel;
    private readonly TextLabel _text;
    private readonly ScrollBox _scroll;

    protected ServerTextWindow(SceneLife life, ILoadWheel wheel, string title)
        : base(life, layout: "ServerText")
    {
        _wheel = wheel;
        _text = Find<TextLabel>("Text");
        _scroll = Find<ScrollBox>("Scroll");
        Find<TextLabel>("Title").Text = title;
        Find<PressButton>("ConfirmButton").Click += (_, _) =>
        {
            LeavePanel();
            Confirm();
        };
        Find<PressButton>("CancelButton").Click += (_, _) => Cancel();
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _scroll.Down = 0;
        if (string.IsNullOrWhiteSpace(_text.Text))
            Run(LoadText);
    }

    protected abstract Task<Response<string>?> Request(CancellationToken cancel);

    protected abstract void Confirm();

    protected virtual void Cancel() => LeavePanel();

    private async Task LoadText(CancellationToken sceneEnded)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            var answer = await Request(sceneEnded);
            answer.ThrowIfRefused();
            _text.Text = answer.Message;
        }
        catch (RequestException e)
        {
            Logger.LogError($"{GetType().Name}: cannot get the text: {e.Message}");
        }
    }
}

/// <summary>The user agreement.</summary>
public sealed class LicenseViewState(
    SceneLife life,
    ILoadWheel wheel,
    ApiService api,
    Lazy<RegisterWebViewState> registration,
    Lazy<AgreeLicenseWindowPopup> agree
) : ServerTextWindow(life, wheel, "Пользовательское соглашение")
{
    protected override Task<Response<string>?> Request(CancellationToken cancel) => api.GetLicense(cancel);

    protected override void Confirm() => registration.Value.IsLicenseApproved = true;

    protected override void Cancel() => SwitchPanel(agree.Value);
}

/// <summary>The privacy policy, the last thing before an account is made.</summary>
public sealed class PolicyViewState(
    SceneLife life,
    ILoadWheel wheel,
    ApiService api,
    Lazy<RegisterWebViewState> registration
) : ServerTextWindow(life, wheel, "Политика конфиденциальности")
{
    protected override Task<Response<string>?> Request(CancellationToken cancel) => api.GetPrivacyPolicy(cancel);

    protected override void Confirm() => registration.Value.RunState();
}
