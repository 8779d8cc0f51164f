using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>An old program would misunderstand the server: the parent is sent for the new one.</summary>
public sealed class CheckVersionWindowBase : WindowBase, IDisposable
{
    private const string RuStoreVersion = "ruStore_app_version";

    private readonly SplashVideo _splashVideo;
    private readonly ApiService _api;
    private readonly ApiSettings _settings;
    private readonly IDevice _device;

    public CheckVersionWindowBase(
        SceneLife life,
        SplashVideo splashVideo,
        ApiService api,
        ApiSettings settings,
        IDevice device
    )
        : base(life, layout: "CheckVersion")
    {
        _splashVideo = splashVideo;
        _api = api;
        _settings = settings;
        _device = device;
        Find<TextLabel>("InnerText").Text =
            "Пожалуйста, перейдите в магазин Google Play,\n чтобы скачать новую версию приложения.";
        Find<PressButton>("GoToStoreButton").Click += (_, _) =>
        {
            LeavePanel();
            NavigateToStore();
            device.Quit();
        };
        splashVideo.OnVideoPrepared += CheckVersion;
    }

    public void CheckVersion() =>
        Run(async sceneEnded =>
        {
            try
            {
                var answer = await _api.GetVersion(sceneEnded);
                Compare(answer?.Data?.FirstOrDefault(entry => entry.Name == RuStoreVersion)?.Value);
            }
            catch (RequestException) { } // it is logged, and the program works as it did yesterday
        });

    /// <returns>-1 when the first is the older one, 1 when it is the newer, 0 when they are equal.</returns>
    public static int CompareVersions(string version1, string version2)
    {
        var (first, second) = (version1.Split('.'), version2.Split('.'));
        return Enumerable
            .Range(0, Math.Max(first.Length, second.Length))
            .Select(i => Part(first, i).CompareTo(Part(second, i)))
            .FirstOrDefault(order => order != 0);

        static int Part(string[] version, int i) =>
            i < version.Length && int.TryParse(version[i], out var number) ? number : 0;
    }

    public void NavigateToStore() => _device.OpenLink(_settings.SiteUrl + _settings.Servers.StorePage);

    public void Dispose() => _splashVideo.OnVideoPrepared -= CheckVersion;

    private void Compare(string? newest)
    {
        if (newest is null)
            return;

        var order = CompareVersions(_device.ProgramVersion, newest);
        var found = order switch
        {
            0 => "Versions are identical.",
            > 0 => "Application version is newer.",
            _ => "Application version is older.",
        };
        Logger.Log(found);
        if (order >= 0)
            return;

        ShowSelf();
        _splashVideo.Pause();
    }
}
