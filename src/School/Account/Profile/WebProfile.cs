using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Account;

/// <summary>The parent's page on the school's site.</summary>
public sealed class WebProfile(
    HeaderViewState header,
    SiteLinks site,
    IApiLoginService loginService,
    IPopUp popUp,
    ILoadWheel wheel
)
{
    /// <summary>Waits for the return: what was changed there is here then.</summary>
    /// <returns>Whether the account has come anew.</returns>
    public async Task<bool> Open()
    {
        if (!await header.Away(site.OpenProfile))
        {
            popUp.Show(new("Кабинет на сайте", "Не удалось открыть браузер."));
            return false;
        }

        using var turning = wheel.ShowLoadWheel();
        return (await loginService.GetProfile()).Success;
    }
}
