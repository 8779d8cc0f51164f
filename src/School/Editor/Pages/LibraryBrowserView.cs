using Myra.Graphics2D;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>
/// Picks a record of a library, over the left part of whatever page asks: <c>await browser.Pick("фон")</c>. The layout
/// has fields for a name and tags above the list.
/// </summary>
public abstract class LibraryBrowserView<T> : EditorPage, IDisposable
    where T : ContentData
{
    private readonly PageServices _services;
    private readonly HeaderPath _path;
    private readonly TagsInputField _tags;
    private TaskCompletionSource<T?>? _answer;
    private IReadOnlyList<string> _wantedTags = [];
    private IReadOnlyList<string>? _currentTags; // of the list; none before the first search
    private IReadOnlyList<string>? _ownTags; // what staff searched for by themselves
    private bool _isOld;
    private bool _isLoading;
    private int _depth;

    protected LibraryBrowserView(PageServices services, HeaderPath path, TagsHandler tags, string layout)
        : base(services.Life, layout)
    {
        Content.Margin = new Thickness(EditorFrame.SideWidth, EditorFrame.HeaderHeight, 0, 0);
        Content.Padding = new Thickness(24, 16, 16, 24);
        Content.Width = EditorFrame.BrowserRight; // with the margin

        _services = services;
        _path = path;
        _tags = Find<TagsInputField>("_tags");
        _tags.Construct(tags);
        _tags.TagsEntered += SearchFor;
        Find<FilterFieldView>("_name").OnChangeValue += _ =>
        {
            if (_currentTags is null)
                SearchFor(_tags.Tags);
        };
        Find<PressButton>("SearchButton").Click += (_, _) => SearchFor(tags.ValidateTags(_tags.Tags));
        Find<PressButton>("AllButton").Click += (_, _) =>
        {
            _tags.Reset();
            SearchFor([]);
        };
        Find<PressButton>("AddButton").Click += (_, _) =>
        {
            if (path.Entries.Count == _depth) // else the editor is there already
                OpenEditor(Close);
        };
        Find<PressButton>("CloseButton").Click += (_, _) =>
        {
            Close(null);
            LeaveEditor();
        };
        path.Changed += CloseWithThePage;
    }

    protected abstract string ListFailedText { get; }

    /// <param name="tags">What is wanted: that is shown first, and staff may widen the search.</param>
    /// <returns>The caller's own copy of the chosen record; none when staff thought better of it.</returns>
    public Task<T?> Pick(params IReadOnlyList<string> tags)
    {
        _answer?.TrySetResult(null);
        _answer = new();
        _depth = _path.Entries.Count;
        SetActive(true);
        _isOld = true; // records may have been added since
        Find<FilterFieldView>("_name").Value = "";
        var wanted = tags.Count > 0 || _currentTags is null ? tags : _ownTags ?? [];
        _tags.Reset(wanted);
        if (wanted.Count > 0 || _currentTags is not null)
            Search(wanted);
        return _answer.Task;
    }

    public override void Cancel() => Close(null);

    public void Dispose() => _path.Changed -= CloseWithThePage;

    /// <summary>Shows the records that carry all of the tags.</summary>
    protected abstract Task LoadList(IReadOnlyList<string> tags, CancellationToken ended);

    /// <summary>Opens the editor beside the list, with a new record.</summary>
    /// <param name="saved">Gets a copy of what was stored.</param>
    protected abstract void OpenEditor(Action<T> saved);

    /// <summary>Nobody looks at the list any more.</summary>
    protected abstract void Rest();

    protected void Choose(T record)
    {
        Close(record);
        LeaveEditor();
    }

    private void Close(T? chosen)
    {
        var answer = _answer;
        _answer = null;
        Rest();
        SetActive(false);
        answer?.TrySetResult(chosen);
    }

    /// <summary>Whoever asked has been left.</summary>
    private void CloseWithThePage()
    {
        if (_answer is not null && _path.Entries.Count < _depth)
            Close(null);
    }

    /// <summary>A new record that nobody saved is asked for on the way.</summary>
    private void LeaveEditor() => _services.Header.GoBack(_path.Entries.Count - _depth);

    private void SearchFor(IReadOnlyList<string>? tags)
    {
        _ownTags = tags ?? [];
        Search(_ownTags);
    }

    private void Search(IReadOnlyList<string>? tags)
    {
        _wantedTags = tags ?? [];
        Find<PressButton>("AllButton").Visible = _wantedTags.Count > 0;
        Find<TextLabel>("_hint").Visible = false;
        if (!_isLoading)
            Run(Load);
    }

    private async Task Load(CancellationToken ended)
    {
        _isLoading = true;
        try
        {
            while (_isOld || _currentTags is null || !_wantedTags.SequenceEqual(_currentTags))
            {
                var asked = _wantedTags; // somebody may search on meanwhile
                _isOld = false;
                await LoadList(asked, ended);
                _currentTags = asked;
            }
        }
        catch (RequestException failure)
        {
            _isOld = true;
            _services.SaveError.Show(ListFailedText, failure);
        }
        finally
        {
            _isLoading = false;
        }
    }
}
