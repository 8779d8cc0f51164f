/*
 * Leads to the tests table through two choices on the shared grid: an age group, then the seasonal
 * tests. Each choice goes through Offer, which hides the table before it shows the grid. The table
 * is optional, and CanOpen is false without it.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>Tests: first the age group, then whether they belong to a season.</summary>
public sealed class TestOpenHandler(IHeaderView header, ContentGridPanel grid, ITestsTableView? table = null)
    : IAdminMainMenuHandler
{
    public AdminMenuCategoryType MenuCategoryType => AdminMenuCategoryType.Tests;
    public bool CanOpen => table is not null;

    public void Process() =>
        Offer(
            [.. Enum.GetValues<AgeGroup>().Select(group => new GridCellData(group.GetDescription(), group))],
            cell => Open((AgeGroup)cell.Target!)
        );

    public void Cancel() => table?.Cancel();

    private void Open(AgeGroup group)
    {
        // Process stands where other pages pass their Cancel, so leaving the group offers the age
        // groups again.
        header.SetCurrent($"Группа {group.GetDescription()}", () => OfferSeasons(group), Process);
        OfferSeasons(group);
    }

    private void OfferSeasons(AgeGroup group) =>
        Offer(
            [new GridCellData("Сезонные", true)],
            cell =>
            {
                grid.SetActive(false);
                // Needs a table, so Process relies on CanOpen having been true.
                table!.Open(group, isSeasonal: (bool)cell.Target!);
            }
        );

    private void Offer(IReadOnlyList<GridCellData> cells, Action<GridCellData> onSelect)
    {
        table?.SetActive(false);
        grid.Show(cells, onSelect);
    }
}
