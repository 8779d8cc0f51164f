/*
 * Passes Process and Cancel of the menu on to the view of its one page.
 */
namespace Zorvishek.School.Editor;

/// <summary>A category of one page.</summary>
public sealed class PageHandler(FirstPage page) : IAdminMainMenuHandler
{
    public AdminMenuCategoryType MenuCategoryType => page.Type;

    public void Process() => page.View.Open();

    public void Cancel() => page.View.Cancel();
}
