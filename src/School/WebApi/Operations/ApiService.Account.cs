using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

public sealed partial class ApiService
{
    public enum LoginAppType
    {
        Game,

        /// <summary>The content editor's staff.</summary>
        Admin,
    }

    public Task<Response<Auth>> Login(
        LoginAppType loginType,
        string email,
        string password,
        SignInDevice device,
        CancellationToken cancel = default
    )
    {
        var form = new Form { { "email", email.ToLowerInvariant() }, { "password", password } };
        AddDevice(form, device);
        if (loginType is LoginAppType.Game)
            return SignIn(ApiMethodType.LOGIN, form, cancel);

        form.Add("client", _settings.Servers.StaffClient);
        return SignIn(ApiMethodType.LOGIN_ADMIN, form, cancel);
    }

    /// <param name="email">Optional, like the name.</param>
    public Task<Response<Auth>> LoginGuest(SignInDevice device, string? email = null, string? name = null)
    {
        var form = new Form();
        AddDevice(form, device);
        if (!string.IsNullOrWhiteSpace(email))
            form.Add("email", email.ToLowerInvariant());
        if (!string.IsNullOrWhiteSpace(name))
            form.Add("name", name);
        return SignIn(ApiMethodType.LOGIN_GUEST, form);
    }

    /// <summary>Raises no <see cref="LoginSuccess"/>.</summary>
    /// <param name="token">Given by the network.</param>
    public async Task<Response<Auth>> LoginSocial(AuthProvider social, string userId, string token, SignInDevice device)
    {
        var form = new Form
        {
            {
                "social_network",
                social switch
                {
                    AuthProvider.GameCenter or AuthProvider.AppleId => "gamecenter",
                    AuthProvider.VK => "vk",
                    AuthProvider.FB => "facebook",
                    _ => "",
                }
            },
            { "id", userId },
            { "token", token },
        };
        AddDevice(form, device);
        var answer = await SendRequest<Response<Auth>>(ApiMethodType.LOGIN_SOCIAL, form);
        return KeepTokens(answer);
    }

    /// <summary>The tokens stay: forgetting them is the session's business.</summary>
    public async Task<BaseResponse?> Logout()
    {
        var answer = await SendRequest<BaseResponse>(ApiMethodType.LOGOUT);
        LogoutSuccess?.Invoke();
        return answer;
    }

    /// <summary>The new account's tokens are in the answer; the caller signs in with them.</summary>
    public Task<Response<Register>?> Register(
        string email,
        string password,
        string passwordConfirm,
        string name,
        Region? region,
        SignInDevice device
    )
    {
        var form = new Form
        {
            { "email", email.ToLowerInvariant() },
            { "password", password },
            { "password_confirmation", passwordConfirm },
            { "name", name },
            { "region_name", region?.Name },
            { "timezone", region?.TimeZone },
        };
        AddDevice(form, device);
        return SendRequest<Response<Register>>(ApiMethodType.REGISTER, form);
    }

    /// <summary>Asks for a letter with a link to a new password.</summary>
    public Task<BaseResponse?> SendPassword(string email) =>
        SendRequest<BaseResponse>(ApiMethodType.SEND_PASSWORD, new Form { { "email", email.ToLowerInvariant() } });

    /// <param name="token">From the letter's link.</param>
    public Task<BaseResponse?> ResetPassword(string token, string newPassword, CancellationToken cancel = default) =>
        SendRequest<BaseResponse>(
            ApiMethodType.RESET_PASS,
            new Form
            {
                { "token", token },
                { "password", newPassword },
                { "password_confirmation", newPassword },
            },
            cancel
        );

    /// <param name="fieldName">message, name, surname, patronymic, email, password, phone or region.</param>
    /// <param name="method">"edit" for a signed-in parent; "auth" or "registr".</param>
    public Task<BaseResponse?> ValidateField(
        string fieldName,
        string fieldValue,
        string method,
        CancellationToken cancel = default
    ) =>
        SendRequest<BaseResponse>(
            method == "edit" ? ApiMethodType.VALIDATION_AUTHORIZED : ApiMethodType.VALIDATION,
            new Form
            {
                { "name", fieldName },
                { "value", fieldValue },
                { "method", method },
            },
            cancel
        );

    public Task<BaseResponse?> RemoveAccount() => SendRequest<BaseResponse>(ApiMethodType.REMOVE_ACCOUNT);

    public Task<Response<UserAnswer>?> GetUser(CancellationToken cancel = default) =>
        SendRequest<Response<UserAnswer>>(ApiMethodType.PROFILE_SHORT_SHOW, cancel: cancel);

    public Task<Response<UserAnswer>?> UpdateProfile(int id, ProfileInfo profile) =>
        SendRequest<Response<UserAnswer>>(
            ApiMethodType.UPDATE_PROFILE,
            new Form
            {
                { "id", id },
                { "name", profile.Name },
                { "surname", profile.Surname },
                { "patronymic", profile.Patronymic },
                { "email", profile.EMail.ToLowerInvariant() },
                { "phone", profile.Phone },
                { "region_name", profile.Region },
                { "timezone", profile.TimeZone },
            }
        );

    /// <param name="network">"facebook" or "gamecenter".</param>
    public Task<BindSocialData?> BindSocial(string network, string socialId, string socialToken) =>
        SendRequest<BindSocialData>(
            ApiMethodType.PROFILE_BIND_SOSIAL,
            new Form
            {
                { "social_network", network },
                { "id", socialId },
                { "token", socialToken },
            }
        );

    /// <inheritdoc cref="BindSocial"/>
    public Task<BaseResponse?> UnbindSocial(string network) =>
        SendRequest<BaseResponse>(ApiMethodType.PROFILE_UNBIND_SOSIAL, new Form { { "social_network", network } });

    /// <summary>Asks for the letter that confirms the address once more.</summary>
    public Task<BaseResponse?> SendEmailConfirmation(CancellationToken cancel = default) =>
        SendRequest<BaseResponse>(ApiMethodType.EMAIL_CONFIRM, cancel: cancel);

    private async Task<Response<Auth>> SignIn(ApiMethodType key, Form form, CancellationToken cancel = default)
    {
        var answer = KeepTokens(await SendRequest<Response<Auth>>(key, form, cancel));
        if (answer.Errors is null)
            LoginSuccess?.Invoke();
        return answer;
    }

    private Response<Auth> KeepTokens(Response<Auth>? answer)
    {
        if (answer is not { Data: { } auth })
            throw answer is null ? RequestException.Unreadable() : RequestException.Refused(answer);

        _settings.UpdateAuthToken(auth.RememberToken);
        _settings.UpdateUidToken(auth.UidToken);
        return answer;
    }

    private void AddDevice(Form form, SignInDevice device)
    {
        form.Add("device_token", device.Token);
        form.Add("os_family", device.OsFamily);
        form.Add("os_version", device.OsVersion);
        form.Add("device_name", device.Name);
        form.Add("appsflyer_id", device.AppsflyerId);
        form.Add("platform", _settings.Servers.Platform);
    }
}
