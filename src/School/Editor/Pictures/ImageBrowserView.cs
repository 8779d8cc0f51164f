using Myra.Graphics2D;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The picture picker, over the left part of whatever page asks: <c>await browser.Pick("tutorial")</c>.</summary>
public sealed class ImageBrowserView : EditorPage, IDisposable
{
    /// <summary>Where it ends, in units from the left.</summary>
    internal const int Right = 904;

    private readonly PageServices _services;
    private readonly HeaderPath _path;
    private readonly ContentDataRepository _repository;
    private readonly ImageEditorView _editor;
    private readonly ImagesTable _images;
    private readonly TagsInputField _tags;
    private readonly FilterFieldView _name;
    private TaskCompletionSource<TextureData?>? _answer;
    private IReadOnlyList<string> _wantedTags = [];
    private IReadOnlyList<string>? _currentTags; // of the list; none before the first search
    private bool _isOld;
    private bool _isLoading;
    private int _depth;

    public ImageBrowserView(
        PageServices services,
        HeaderPath path,
        ContentDataRepository repository,
        TagsHandler tags,
        ImageEditorView editor,
        Clock clock
    )
        : base(services.Life, "ImageBrowser")
    {
        Content.Margin = new Thickness(EditorFrame.SideWidth, EditorFrame.HeaderHeight, 0, 0);
        Content.Padding = new Thickness(24, 16, 16, 24);
        Content.Width = Right; // with the margin

        _services = services;
        _path = path;
        _repository = repository;
        _editor = editor;
        _name = Find<FilterFieldView>("_name");
        var view = Find<TableView>("_pictures");
        view.UseFilters(_name);
        _images = new ImagesTable(view, repository, clock, services.Life);
        _images.SelectRowAction += id => Run(_ => Select(id));
        _tags = Find<TagsInputField>("_tags");
        _tags.Construct(tags);
        _tags.TagsEntered += Search;
        _name.OnChangeValue += _ =>
        {
            if (_currentTags is null)
                Search(_tags.Tags);
        };
        Find<PressButton>("SearchButton").Click += (_, _) => Search(tags.ValidateTags(_tags.Tags));
        Find<PressButton>("AddButton").Click += (_, _) => _editor.Open(new TextureData(), Close);
        Find<PressButton>("CloseButton").Click += (_, _) =>
        {
            Close(null);
            LeaveEditor();
        };
        path.Changed += CloseWithThePage;
    }

    /// <returns>The caller's own copy of the chosen picture; none when staff thought better of it.</returns>
    public Task<TextureData?> Pick(params IReadOnlyList<string> tags)
    {
        _answer?.TrySetResult(null);
        _answer = new();
        _depth = _path.Entries.Count;
        SetActive(true);
        _tags.Reset(_currentTags ?? tags);
        _isOld = true; // pictures may have been added since
        if (_currentTags is not null)
            Search(_currentTags);
        return _answer.Task;
    }

    public override void Open() => SetActive(true);

    public override void Cancel() => Close(null);

    public void Dispose() => _path.Changed -= CloseWithThePage;

    private void Close(TextureData? chosen)
    {
        var answer = _answer;
        _answer = null;
        _images.Rest();
        SetActive(false);
        answer?.TrySetResult(chosen);
    }

    /// <summary>Whoever asked has been left.</summary>
    private void CloseWithThePage()
    {
        if (_answer is not null && _path.Entries.Count < _depth)
            Close(null);
    }

    /// <summary>A new picture that nobody saved is asked for on the way.</summary>
    private void LeaveEditor() => _services.Header.GoBack(_path.Entries.Count - _depth);

    private void Search(IReadOnlyList<string>? tags)
    {
        _wantedTags = tags ?? [];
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
                await _images.Load(asked, ended);
                _currentTags = asked;
                Find<TextLabel>("_hint").Visible = false;
            }
        }
        catch (RequestException failure)
        {
            Logger.LogError(failure.Message);
            _isOld = true;
            _services.SaveError.Show("Картинки не загружены:", failure);
        }
        finally
        {
            _isLoading = false;
        }
    }

    private async Task Select(int id)
    {
        if (await _repository.GetByID<TextureData>(id) is { } picture)
        {
            Close(picture);
            LeaveEditor();
            return;
        }
        _services.SaveError.Show("Картинка не загрузилась:", "Её больше нет, или сервер не отвечает.");
    }
}
