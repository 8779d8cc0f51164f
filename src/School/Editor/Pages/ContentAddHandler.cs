/*
 * Offers a grid of content kinds and opens the page behind the chosen one. Process puts the
 * heading into the header and shows the grid; a click hides the grid, remembers the page's view
 * and opens it. Cancel hides the grid and cancels the remembered view, if there is one.
 */
namespace Zorvishek.School.Editor;

/// <summary>"Добавление контента": first the kind of content, then its page.</summary>
public sealed class ContentAddHandler(IHeaderView header, ContentGridPanel grid, IEnumerable<FirstPage> pages)
    : IAdminMainMenuHandler
{
    private static readonly (string Name, AdminMenuCategoryType Type)[] s_kinds =
    [
        ("Настройки", AdminMenuCategoryType.ContentSettings),
        ("Картинки", AdminMenuCategoryType.ContentAddImages),
        ("Звуки", AdminMenuCategoryType.ContentAddSounds),
        ("Обучающие экраны", AdminMenuCategoryType.ContentAddTutorials),
    ];

    /// <summary>
    /// An inner join in the order of s_kinds: a kind without a registered page gets no cell, and
    /// with no cells at all CanOpen is false.
    /// </summary>
    private readonly List<GridCellData> _cells =
    [
        .. from kind in s_kinds
        join page in pages on kind.Type equals page.Type
        select new GridCellData(kind.Name, page.View),
    ];
    private IBaseView? _launchedView;

    public AdminMenuCategoryType MenuCategoryType => AdminMenuCategoryType.ContentAdd;
    public bool CanOpen => _cells.Count > 0;

    public void Process()
    {
        header.SetNewCurrent(
            "Добавление контента",
            root =>
            {
                root.OpenAction = ShowKinds;
                root.CloseAction = Cancel;
            }
        );
        ShowKinds();
    }

    public void Cancel()
    {
        grid.SetActive(false);
        _launchedView?.Cancel();
    }

    private void ShowKinds()
    {
        // Forgotten here, so that a Cancel from the grid doesn't cancel a page left earlier.
        _launchedView = null;
        grid.Show(_cells, Open);
    }

    private void Open(GridCellData cell)
    {
        grid.SetActive(false);
        _launchedView = (IBaseView)cell.Target!;
        _launchedView.Open();
    }
}
