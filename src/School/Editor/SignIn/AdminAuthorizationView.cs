using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>
/// Staff sign in. When their session ends in the middle of the work, it comes back over the page, which keeps all that
/// was typed.
/// </summary>
public sealed class AdminAuthorizationView : IStarted, IDisposable
{
    private const string LoginFailed = "Неудачная попытка входа";
    private const int Order = 100; // above the pages, below the messages

    private readonly SceneLife _life;
    private readonly ApiService _api;
    private readonly IDevice _device;
    private readonly IPopUp _popUp;
    private readonly StaffDevice _staff;
    private readonly Layer _layer;
    private readonly Layout _layout = Layout.Load("EditorSignIn");
    private readonly InputBox _email;
    private readonly InputBox _password;
    private readonly PressButton _signInButton;

    public AdminAuthorizationView(
        SceneLife life,
        Layers layers,
        ApiService api,
        IDevice device,
        IPopUp popUp,
        StaffDevice staff
    )
    {
        _life = life;
        _api = api;
        _device = device;
        _popUp = popUp;
        _staff = staff;
        _layer = layers.Add(nameof(AdminAuthorizationView), Order);
        _layer.Widgets.Add(_layout.Root);
        _email = _layout.Find<InputBox>("_email");
        _password = _layout.Find<InputBox>("_password");
        _signInButton = _layout.Find<PressButton>("SignInButton");

        _signInButton.Click += (_, _) => RunState();
        _email.Entered += (_, _) => _password.SetKeyboardFocus();
        _password.Entered += (_, _) => RunState();
        api.OnAuthError += ComeBack;
        api.FailsInMaintenance = true;
    }

    public void OnStarted()
    {
        SetTempFields();
        (_email.Text is { Length: > 0 } ? _password : _email).SetKeyboardFocus();
    }

    public void Dispose()
    {
        _api.OnAuthError -= ComeBack;
        _layer.Dispose();
    }

    /// <summary>What the staff member's own environment knows is filled in; at a test server it is sent at once.</summary>
    private void SetTempFields()
    {
        (_email.Text, _password.Text) = (_staff.Email, _staff.Password);
        if (!_api.IsProduction && _staff.Password.Length > 0)
            RunState();
    }

    private void ComeBack()
    {
        if (_layout.Root.Visible)
            return;
        _layout.Find<Panel>("_ground").Visible = false;
        _layout.Find<Widget>("_sessionEnded").Visible = true;
        _layout.Root.Visible = true;
        _password.Text = "";
        _password.SetKeyboardFocus();
    }

    private void RunState()
    {
        if (_signInButton.Enabled)
            _life.Run(LogIn);
    }

    private async Task LogIn(CancellationToken sceneEnded)
    {
        _signInButton.Enabled = false;
        try
        {
            var device = new SignInDevice(_staff.Token, _device.OsFamily, _device.OsVersion, _device.Model, "0");
            var answer = await _api.Login(
                ApiService.LoginAppType.Admin,
                _email.Text,
                _password.Text,
                device,
                sceneEnded
            );
            answer.ThrowIfRefused();
            if (answer.Errors is { Count: > 0 } || string.IsNullOrWhiteSpace(answer.Data?.RememberToken))
                throw RequestException.Refused(answer);

            _layout.Root.Visible = false;
            _layer.Desktop.FocusedKeyboardWidget = null;
        }
        catch (RequestException failure)
        {
            var reasons = failure.Refusal?.AllErrors.Trim() ?? "";
            _popUp.Show(
                new("Авторизация", reasons.Length > 0 ? reasons : LoginFailed)
                {
                    Color = ButtonColor.orange,
                    OnButton = AskAgain,
                    OnClose = AskAgain,
                }
            );
        }
        finally
        {
            _signInButton.Enabled = true;
        }
    }

    /// <summary>In the next frame: the key that closed the message would press on in the field.</summary>
    private void AskAgain() =>
        WidgetFrames.Animate(_ =>
        {
            _password.SetKeyboardFocus();
            _password.SelectAll(); // stays while the closing message takes the keyboard once more
            return false;
        });
}
