using System.Globalization;
using Zorvishek.Engine.Device;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The school's pages that open in the parent's browser, signed in.</summary>
public sealed class SiteLinks(ApiSettings settings, IDevice device)
{
    /// <returns>False when no page can be opened.</returns>
    public bool OpenProfile() => Open(settings.Servers.ProfilePage);

    /// <inheritdoc cref="OpenProfile"/>
    public bool OpenInstruction(int id) =>
        Open(string.Format(CultureInfo.InvariantCulture, settings.Servers.InstructionPage, id));

    public bool OpenStore() => device.OpenLink(settings.SiteUrl + settings.Servers.StorePage);

    private bool Open(string page)
    {
        var token = settings.UserToken.Replace("Bearer ", "");
        if (token.Length == 0 || page.Length == 0)
            return false;

        Logger.Log($"Link to open = {settings.SiteUrl}{page}<redacted>");
        return device.OpenLink(settings.SiteUrl + page + token);
    }
}
