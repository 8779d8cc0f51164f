using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Builds the menu and changes from one category to another, once the open pages have let go.</summary>
public sealed class AdminPanelController : ICreated, IDisposable
{
    private const int FramesPerSecond = 30;

    private readonly AdminPanelConfig _config;
    private readonly ContentGridPanel _grid;
    private readonly IHeaderView _header;
    private readonly SidePanelView _side;
    private readonly IDevice _device;
    private readonly ApiService _api;
    private readonly Dictionary<AdminMenuCategoryType, IAdminMainMenuHandler> _handlers = [];

    public AdminPanelController(
        AdminPanelConfig config,
        ContentGridPanel grid,
        IHeaderView header,
        SidePanelView side,
        IDevice device,
        ApiService api,
        IEnumerable<IAdminMainMenuHandler> handlers,
        IEnumerable<FirstPage> pages
    )
    {
        _config = config;
        _grid = grid;
        _header = header;
        _side = side;
        _device = device;
        _api = api;
        foreach (var handler in handlers.Concat(pages.Select(page => new PageHandler(page))))
        {
            if (!_handlers.TryAdd(handler.MenuCategoryType, handler))
                Logger.LogError($"[SideMenu] Для {handler.MenuCategoryType} уже есть handler");
        }
    }

    public AdminMenuCategory? CurrentCategory { get; private set; }

    void ICreated.OnCreated()
    {
        _device.TargetFrameRate = FramesPerSecond;
        _header.SetNewCurrent(HeaderView.Title);
        foreach (var category in _config.Items)
        {
            if (_handlers.GetValueOrDefault(category.Type) is { CanOpen: true } handler)
                _side.AddButton(category.Name, () => SelectCategory(category, handler));
        }
        _api.LoginSuccess += OpenFirst;
    }

    public void Dispose() => _api.LoginSuccess -= OpenFirst;

    /// <summary>Most come for the lessons.</summary>
    private void OpenFirst()
    {
        _api.LoginSuccess -= OpenFirst;
        var first = _config.Items.FirstOrDefault(category => category.Type == AdminMenuCategoryType.MainProgram);
        if (first is not null && _handlers.GetValueOrDefault(first.Type) is { CanOpen: true } handler)
            SelectCategory(first, handler);
    }

    private void SelectCategory(AdminMenuCategory category, IAdminMainMenuHandler handler) =>
        _header.SetNewCurrent(
            category.Name,
            root =>
            {
                root.OpenAction = handler.Process;
                _grid.SetActive(false);
                if (CurrentCategory is { } before)
                    _handlers[before.Type].Cancel();
                CurrentCategory = category;
                _side.SetIndicator(category.Name);
                handler.Process();
            }
        );
}
