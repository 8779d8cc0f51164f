using Myra.Graphics2D;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>
/// Edits a record of a library: its file, name and tags. Beside the picker it takes the right part of the page. The
/// layout has fields for these three, and buttons to save, to save and go on with a new record, and to delete.
/// </summary>
public abstract class LibraryEditorView<T> : EditorViewAbstract<T>
    where T : ContentData, new()
{
    private readonly TagsHandler _tagsHandler;
    private readonly TagsInputField _tags;
    private readonly PressButton _saveAndNew;
    private readonly PressButton _delete;
    private Action<T>? _saved;
    private Action? _deleted;

    protected LibraryEditorView(PageServices services, TagsHandler tags, IFileDialogs dialogs, string layout)
        : base(services, layout)
    {
        _tagsHandler = tags;
        File = Find<FileInputController>("_file");
        NameField = Find<TextFieldView>("_name").TextInput;
        _tags = Find<TagsInputField>("_tags");
        _saveAndNew = Find<PressButton>("SaveAndNewButton");
        _delete = Find<PressButton>("DeleteButton");

        File.Construct(dialogs);
        _tags.Construct(tags);
        _saveAndNew.Click += (_, _) =>
            Run(async _ =>
            {
                IsForNext = true;
                var isSaved = await Save();
                IsForNext = false;
                if (isSaved && !HasChanges)
                    ParseData(new T { tags = [.. Data!.tags] }); // the next one is often of the same kind
            });
    }

    protected FileInputController File { get; }
    protected InputBox NameField { get; }

    /// <summary>Staff want to go on with a new record.</summary>
    protected bool IsForNext { get; private set; }

    /// <summary>The record gets another file.</summary>
    protected abstract bool HasNewFile { get; }
    protected abstract string DeleteFailedText { get; }

    protected override bool HasChanges =>
        Data is { } record
        && (HasNewFile || NameField.Text != (record.Name ?? "") || !_tags.Tags.SequenceEqual(record.tags));

    public override void Cancel()
    {
        _saved = null;
        _deleted = null;
        ShowNothing();
        base.Cancel();
    }

    public override void ParseData(T record)
    {
        Data = record;
        NameField.Text = record.Name;
        _tags.Reset(record.tags);
        _delete.Enabled = !record.IsBlank;
        ShowNothing();
    }

    /// <param name="title">In the header.</param>
    /// <param name="saved">Gets a copy of the stored record. Without it, one record after the other can be added.</param>
    protected void Open(T record, string title, bool besidePicker, Action<T>? saved, Action? deleted = null)
    {
        (_saved, _deleted) = (saved, deleted);
        _saveAndNew.Visible = saved is null;
        Content.Margin = new Thickness(besidePicker ? EditorFrame.BrowserRight - 8 : EditorFrame.SideWidth, 0, 0, 0);
        Open(record, title);
    }

    /// <summary>The file that was shown belongs to another record.</summary>
    protected abstract void ShowNothing();

    protected abstract T Copy(T record);

    /// <summary>Name and tags are those that were typed.</summary>
    protected abstract Task Send(T record);
    protected abstract Task Delete(T record);

    protected override async Task<T> Store(T record)
    {
        var (edited, saved) = (record, _saved);
        record = Copy(record);
        record.Name = NameField.Text;
        record.tags = _tags.Tags;
        await Send(record);
        await _tagsHandler.ReloadTags();
        if (Data == edited)
            saved?.Invoke(Copy(record));
        return record;
    }

    protected override void Remove() =>
        Run(async _ =>
        {
            if (!await Delete(() => Delete(Data!), DeleteFailedText))
                return;
            _deleted?.Invoke();
            Leave();
        });

    protected override void Lock(bool isLocked)
    {
        base.Lock(isLocked);
        _saveAndNew.Enabled = !isLocked;
        _delete.Enabled = !isLocked && Data?.IsBlank == false;
    }
}
