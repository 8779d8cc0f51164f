using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>
/// A page that edits one record. What was typed is never lost: a save that fails leaves the page as it is, what is typed
/// while it runs is not saved yet, and the way out asks first.
/// </summary>
public abstract class EditorViewAbstract<T> : EditorPage
    where T : class
{
    private readonly PageServices _services;
    private Transfer? _place;
    private Task<bool>? _saving;
    private int _lastSave;
    private string? _saveCaption;
    private bool _isLeaving;

    protected EditorViewAbstract(PageServices services, string layout)
        : base(services.Life, layout)
    {
        _services = services;
        SaveButton?.Click += (_, _) => SaveByHand();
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

    /// <summary>Goes to the page with a record. The way out asks about what is not saved.</summary>
    /// <param name="title">In the header.</param>
    protected void Open(T record, string title)
    {
        _place = _services.Header.SetCurrent(title, Open, Cancel);
        _place.RequestAction = MayLeave;
        _place.SaveAction = SaveByHand;
        ParseData(record);
        Open();
    }

    /// <summary>The page shows something of another name now.</summary>
    protected void Rename(string title) => _services.Header.Rename(_place!, title);

    /// <param name="failedText">Told with the reason when the server refuses.</param>
    /// <returns>Whether it is deleted.</returns>
    protected async Task<bool> Delete(Func<Task> delete, string failedText)
    {
        Lock(true);
        try
        {
            await delete();
            return true;
        }
        catch (RequestException failure)
        {
            Logger.LogError($"Delete failed: {failure.Message}");
            _services.SaveError.Show(failedText, failure);
            return false;
        }
        finally
        {
            Lock(false);
        }
    }

    /// <summary>Nothing is left to be saved.</summary>
    protected void Leave()
    {
        _place!.RequestAction = null;
        _services.Header.GoBack(1);
    }

    /// <summary>A press while a save is running waits for that one: a new record would be created twice.</summary>
    /// <returns>Whether the record is stored.</returns>
    public Task<bool> Save() => _saving is { IsCompleted: false } running ? running : _saving = SaveOnce();

    /// <summary>What is missing or wrong, in words for staff; none when the record can be stored.</summary>
    protected virtual string? Validate() => null;

    /// <summary>Stores what the page holds now. Any failure is shown to the user.</summary>
    /// <returns>The record as the server has it.</returns>
    protected abstract Task<T> Store(T record);

    /// <summary>The record is stored, and nothing was typed since.</summary>
    protected virtual void AfterSave() => Leave();

    protected virtual void Remove() { }

    /// <summary>While a request is under way.</summary>
    protected virtual void Lock(bool isLocked) => SaveButton?.Enabled = !isLocked;

    /// <summary>For <see cref="Transfer.RequestAction"/>.</summary>
    protected virtual async Task<bool> MayLeave()
    {
        _isLeaving = true;
        try
        {
            var saving = _saving is { IsCompleted: false } running ? running : null;
            var isOld = saving is not null;
            while (saving is not null || HasChanges)
            {
                if (saving is null)
                {
                    var answer = await _services.SaveRequest.Open(Title);
                    if (answer != SaveRequestPopup.State.ApplySave)
                        return answer == SaveRequestPopup.State.CancelSave;
                    saving = Save();
                }
                if (!await _services.Wait.Ends(saving, asksAtOnce: isOld))
                {
                    _saving = null; // the next record's save must not wait for this one
                    EndSave(_lastSave);
                    _lastSave++;
                    return true;
                }
                if (!await saving)
                    return false;
                (saving, isOld) = (null, false);
            }
            return true;
        }
        finally
        {
            _isLeaving = false;
        }
    }

    /// <summary>The button, or Ctrl+S.</summary>
    private void SaveByHand() =>
        Run(async _ =>
        {
            if (await Save() && !HasChanges && !_isLeaving)
                AfterSave();
        });

    private async Task<bool> SaveOnce()
    {
        var record = Data!;
        if (Validate() is { } problem)
        {
            _services.SaveRequest.ShowWarning(WarningTitle, problem);
            return false;
        }
        using var notice = _services.Notices.Saving();
        var save = BeginSave();
        try
        {
            var stored = await Store(record);
            if (ReferenceEquals(Data, record)) // else another one is open by now
                Data = stored;
            _services.Notices.Tell("Сохранено");
            return true;
        }
        catch (Exception failure)
        {
            _services.SaveError.Show(SaveFailedText, failure);
            return false;
        }
        finally
        {
            EndSave(save);
        }
    }

    private int BeginSave()
    {
        Lock(true);
        _saveCaption = SaveButton?.Text;
        SaveButton?.Text = "Сохраняется…";
        return ++_lastSave;
    }

    /// <summary>One that nobody waits for any longer frees nothing: another may be running.</summary>
    private void EndSave(int save)
    {
        if (save != _lastSave)
            return;
        SaveButton?.Text = _saveCaption;
        Lock(false);
    }
}
