using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>Whether this account has seen the tutorials.</summary>
public sealed class CheckFirstLogin(
    ICurrentCoreGetter<IUser> currentUserHolder,
    IApiLoginService loginService,
    ApiService api
)
{
    public bool GetLogedIn() => currentUserHolder.Value?.showTutorial ?? true;

    /// <summary>They count as seen here even if the server does not learn of it.</summary>
    public async Task SetLogedIn()
    {
        if (currentUserHolder.Value is not { showTutorial: false } user)
            return;

        loginService.showTutorial = user.showTutorial = true;
        try
        {
            var answer = await api.ViewTutorial(true);
            answer.ThrowIfRefused();
            Logger.Log("Туториалы просмотрены (Больше мы это не покажем для этого аккаунта): True");
        }
        catch (RequestException e)
        {
            Logger.Log($"Ошибки: {e.Refusal?.AllErrors}");
        }
    }
}
