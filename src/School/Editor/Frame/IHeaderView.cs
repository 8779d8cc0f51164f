namespace Zorvishek.School.Editor;

/// <summary>The way from a category's first page to the page that is shown.</summary>
public interface IHeaderView
{
    /// <summary>Goes one page on.</summary>
    /// <param name="openAction">Shows the page when the way leads back to it.</param>
    /// <param name="closeAction">Hides it.</param>
    /// <returns>The new entry; who may have unsaved work sets its <see cref="Transfer.RequestAction"/>.</returns>
    Transfer SetCurrent(string value, Action? openAction = null, Action? closeAction = null);

    /// <summary>Leaves every page, then begins a new way. Nothing happens when somebody wants to stay on a page.</summary>
    /// <param name="action">Called with the new first entry.</param>
    void SetNewCurrent(string value, Action<Transfer>? action = null);

    void GoBack(int count);

    /// <summary>The page shows something of another name now.</summary>
    void Rename(Transfer entry, string value);
}
