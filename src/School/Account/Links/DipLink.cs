using System.Text.RegularExpressions;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>
/// Gets the links that open the program. The ones from letters about a forgotten password go on to the browser, for the
/// school's site sets new passwords. Anybody can make a link, so only the school's own sites are opened.
/// </summary>
public sealed partial class DipLink : IDisposable
{
    private const int MostUnwraps = 3;

    private static readonly string[] s_wrappings = ["link", "deep_link_id", "url", "target"];

    private readonly IDevice _device;
    private readonly ApiSettings _settings;
    private readonly DeepLinks _links;
    private readonly ApiService _api;
    private readonly SceneLife _life;
    private string _lastForwardedPasswordResetUrl = "";

    public DipLink(IDevice device, ApiSettings settings, DeepLinks links, ApiService api, SceneLife life)
    {
        _device = device;
        _settings = settings;
        _links = links;
        _api = api;
        _life = life;
        links.Activated += OnDeepLinkActivated;
    }

    public void ProcessDeepLink(string url)
    {
        if (string.IsNullOrWhiteSpace(url))
            return;

        var link = ExtractNestedUrl(url);
        Logger.Log($"<b>[DeepLink]</b> Received: {WithoutValues(link)}");
        if (HoldsPasswordResetToken(link))
            OpenPasswordResetInBrowser(link);
    }

    public void Dispose() => _links.Activated -= OnDeepLinkActivated;

    /// <summary>The program's own server has an address, and so a site, only when it has started.</summary>
    private void OnDeepLinkActivated(string url) =>
        _life.Run(async ended =>
        {
            await _api.ServerStarted.WaitAsync(ended);
            ProcessDeepLink(url);
        });

    private static string ExtractNestedUrl(string url)
    {
        var link = Uri.UnescapeDataString(url);
        for (var i = 0; i < MostUnwraps; i++)
        {
            if (
                s_wrappings.Select(key => GetQueryParameter(link, key)).FirstOrDefault(v => v is not null)
                is not { } next
            )
                break;
            link = Uri.UnescapeDataString(next);
        }
        return link;
    }

    /// <returns>None when the link has no such key.</returns>
    private static string? GetQueryParameter(string url, string name)
    {
        var query = url.IndexOf('?');
        if (query < 0)
            return null;

        foreach (var piece in url[(query + 1)..].Split('&'))
        {
            var (key, value) = piece.Split('=', 2) is [var k, var v] ? (k, v) : (piece, "");
            if (Uri.UnescapeDataString(key).Equals(name, StringComparison.OrdinalIgnoreCase))
                return Uri.UnescapeDataString(value);
        }
        return null;
    }

    private static bool HoldsPasswordResetToken(string url)
    {
        if ((GetQueryParameter(url, "token") ?? GetQueryParameter(url, "reset_password_token")) is { } token)
            return !string.IsNullOrWhiteSpace(token);

        var last = url.LastIndexOf('=');
        var value = last < 0 ? "" : Uri.UnescapeDataString(url[(last + 1)..]).Trim().TrimEnd('/');
        return value.Length > 0 && !value.Contains("://");
    }

    /// <summary>For the log: a value may be the key to an account.</summary>
    private static string WithoutValues(string url) => Values().Replace(url, "=");

    [GeneratedRegex("=[^&]*")]
    private static partial Regex Values();

    private void OpenPasswordResetInBrowser(string url)
    {
        if (url == _lastForwardedPasswordResetUrl)
            return; // the system may hand over the same link twice

        if (!IsOwnSite(url))
        {
            Logger.LogWarning("<b>[DeepLink]</b> The link leads to a foreign site and was not opened.");
            return;
        }

        _lastForwardedPasswordResetUrl = url;
        Logger.Log($"<b>[DeepLink]</b> Forward password reset link to browser: {WithoutValues(url)}");
        _device.OpenLink(url);
    }

    private bool IsOwnSite(string url)
    {
        var (main, other) = (_settings.Servers.Production, _settings.Servers.Develop);
        string[] sites = [_settings.SiteUrl, main.Site, main.Url, other.Site, other.Url];
        return Uri.TryCreate(url, UriKind.Absolute, out var link)
            && link.IsOnTheWeb()
            && sites.Any(site =>
                Uri.TryCreate(site, UriKind.Absolute, out var own)
                && own.Authority.Equals(link.Authority, StringComparison.OrdinalIgnoreCase)
            );
    }
}
