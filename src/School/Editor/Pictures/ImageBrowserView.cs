/*
 * Lets staff pick a stored picture from a table filtered by name and tags, or add one in the
 * picture editor. The base class runs the search, the waiting answer and the closing; this class
 * supplies the table, the editor and the reading of the chosen record. A click on a row gives only
 * an ID, so Select fetches the record before it hands it to Choose.
 */
using Zorvishek.Engine.Frames;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>The picture picker: <c>await browser.Pick("tutorial")</c>.</summary>
public sealed class ImageBrowserView : LibraryBrowserView<TextureData>
{
    private readonly PageServices _services;
    private readonly ContentDataRepository _repository;
    private readonly ImageEditorView _editor;
    private readonly ImagesTable _images;

    public ImageBrowserView(
        PageServices services,
        HeaderPath path,
        ContentDataRepository repository,
        TagsHandler tags,
        ImageEditorView editor,
        Clock clock
    )
        : base(services, path, tags, "ImageBrowser")
    {
        _services = services;
        _repository = repository;
        _editor = editor;
        var view = Find<TableView>("_pictures");
        view.UseFilters(Find<FilterFieldView>("_name"));
        _images = new ImagesTable(view, repository, clock, services.Life);
        _images.SelectRowAction += id => Run(_ => Select(id));
    }

    protected override string ListFailedText => "Картинки не загружены:";

    protected override Task LoadList(IReadOnlyList<string> tags, CancellationToken ended) => _images.Load(tags, ended);

    protected override void OpenEditor(Action<TextureData> saved) => _editor.Open(new TextureData(), saved);

    /// <summary>
    /// The base calls this on each close, before the caller gets its answer.
    /// </summary>
    protected override void Rest() => _images.Rest();

    private async Task Select(int id)
    {
        // When nothing is found, the picker stays open with its answer pending, so staff can
        // choose another.
        if (await _repository.GetByID<TextureData>(id) is { } picture)
            Choose(picture);
        else
            _services.SaveError.Show("Картинка не загрузилась:", "Её больше нет, или сервер не отвечает.");
    }
}
