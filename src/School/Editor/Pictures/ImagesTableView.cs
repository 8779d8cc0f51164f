/*
 * Lists the server's textures, narrowed by tags, and hands a clicked or a new one to the image
 * editor. Opening the page, entering tags and the header entry lead to Restart, which switches the
 * page on and loads by the tags kept in _currentTags. A click brings only an id, so OpenPicture
 * fetches the record first and opens the editor if the page is still active by then. The page
 * switches itself off before the editor opens.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>The picture library.</summary>
public sealed class ImagesTableView : EditorPage
{
    private readonly PageServices _services;
    private readonly ContentDataRepository _repository;
    private readonly ImageEditorView _editor;
    private readonly TableView _view;
    private readonly ImagesTable _images;
    private readonly TagsInputField _tags;
    private IReadOnlyList<string> _currentTags = [];

    public ImagesTableView(
        PageServices services,
        ContentDataRepository repository,
        TagsHandler tags,
        ImageEditorView editor,
        Clock clock
    )
        : base(services.Life, "ImagesTable")
    {
        _services = services;
        _repository = repository;
        _editor = editor;
        _view = Find<TableView>("_pictures");
        _view.UseFilters(Find<FilterFieldView>("_id"), Find<FilterFieldView>("_name"));
        _images = new ImagesTable(_view, repository, clock, services.Life);
        _images.SelectRowAction += id => Run(_ => OpenPicture(id));
        _tags = Find<TagsInputField>("_tags");
        _tags.Construct(tags);
        _tags.TagsEntered += entered =>
        {
            // A null from the field becomes an empty list, which sets no condition on the
            // pictures.
            _currentTags = entered ?? [];
            Restart();
        };
        Find<PressButton>("AddButton").Click += (_, _) => OpenEditor(new TextureData());
    }

    public override void Open()
    {
        _services.Header.SetCurrent("Редактор текстур", Restart, Cancel);
        _currentTags = [];
        _tags.Reset();
        _view.BeginAnew();
        Restart();
    }

    public override void Cancel()
    {
        // Emptying the loader's wish list also ends its loop: what still arrives is no longer
        // wanted.
        _images.Rest();
        base.Cancel();
    }

    private void Restart()
    {
        SetActive(true);
        // Loads may overlap when tags change quickly. ImagesTable counts them and drops the result
        // of an older one.
        Run(ended => _services.SaveError.Watch("Картинки не загружены:", _images.Load(_currentTags, ended)));
    }

    private async Task OpenPicture(int id)
    {
        if (await _repository.GetByID<TextureData>(id) is not { } picture)
            _services.SaveError.Show("Картинка не загрузилась:", "Её больше нет, или сервер не отвечает.");
        else if (IsContentActive)
            OpenEditor(picture);
    }

    private void OpenEditor(TextureData picture)
    {
        SetActive(false);
        _editor.Open(picture);
    }
}
