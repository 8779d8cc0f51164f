using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>
/// A page that edits one record. What was typed is never lost: a save that fails leaves the page as it is, and the way
/// out asks first.
/// </summary>
public abstract class EditorViewAbstract<T> : EditorPage
    where T : class
{
    private readonly PageServices _services;
    private Task<bool>? _saving;

    protected EditorViewAbstract(PageServices services, string layout)
        : base(services.Life, layout)
    {
        _services = services;
        SaveButton?.Click += (_, _) =>
            Run(async _ =>
            {
                if (await Save())
                    AfterSave();
            });
        if (Content.FindChildById("DeleteButton") is PressButton delete)
            delete.Click += (_, _) => Remove();
    }

    /// <summary>The record being edited.</summary>
    protected T? Data { get; set; }

    /// <summary>Above the questions that the page asks.</summary>
    protected abstract string Title { get; }

    /// <summary>Above what is missing.</summary>
    protected virtual string WarningTitle => Title;
    protected abstract string SaveFailedText { get; }
    protected abstract bool HasChanges { get; }

    /// <summary>Fills the page with a record.</summary>
    public abstract void ParseData(T record);

    /// <summary>A press while a save is running waits for that one: a new record would be created twice.</summary>
    /// <returns>Whether the record is stored.</returns>
    public Task<bool> Save() => _saving is { IsCompleted: false } running ? running : _saving = SaveOnce();

    /// <summary>What is missing or wrong, in words for staff; none when the record can be stored.</summary>
    protected virtual string? Validate() => null;

    /// <summary>Stores what the page holds. Any failure is shown to the user.</summary>
    protected abstract Task Store();

    /// <summary>The button was pressed and the record is stored.</summary>
    protected virtual void AfterSave() { }

    protected virtual void Remove() { }

    /// <summary>While a request is under way.</summary>
    protected virtual void Lock(bool isLocked) => SaveButton?.Enabled = !isLocked;

    /// <summary>For <see cref="Transfer.RequestAction"/>.</summary>
    protected async Task<bool> MayLeave()
    {
        if (_saving is { IsCompleted: false } running)
            return await running;
        if (!HasChanges)
            return true;
        return await _services.SaveRequest.Open(Title) switch
        {
            SaveRequestPopup.State.ApplySave => await Save(),
            SaveRequestPopup.State.CancelSave => true,
            _ => false,
        };
    }

    private async Task<bool> SaveOnce()
    {
        if (Validate() is { } problem)
        {
            _services.SaveRequest.ShowWarning(WarningTitle, problem);
            return false;
        }
        Lock(true);
        try
        {
            await Store();
            return true;
        }
        catch (Exception failure)
        {
            Logger.LogError($"{SaveFailedText} {failure.Message}");
            _services.SaveError.Show(SaveFailedText, failure);
            return false;
        }
        finally
        {
            Lock(false);
        }
    }
}
