namespace Zorvishek.School.Editor;

/// <summary>Opens a category's first page. It stands in the menu.</summary>
public interface IAdminMainMenuHandler
{
    AdminMenuCategoryType MenuCategoryType { get; }

    /// <summary>Whether there is any page behind it.</summary>
    bool CanOpen => true;
    void Process();
    void Cancel();
}
