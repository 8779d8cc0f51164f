/*
 * Edits a library picture: shows it with its size, takes a new file for it, and checks, saves or
 * deletes the record. A chosen file arrives through the observer and is held in _newPicture until
 * a save has sent it; while it is there, the page counts as changed. Show is the one place that
 * swaps the displayed picture, and ShowSize follows each swap and each change of loading.
 */
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>One picture of the library.</summary>
public sealed class ImageEditorView : LibraryEditorView<TextureData>
{
    private readonly ContentDataRepository _repository;
    private readonly PictureBox _view;
    private readonly TextLabel _resolution;
    private readonly ImagePathObserver _observer;
    /// <summary>
    /// The file not yet stored; null means that the record keeps the data it has.
    /// </summary>
    private GivenPicture? _newPicture;

    public ImageEditorView(
        PageServices services,
        ContentDataRepository repository,
        TagsHandler tags,
        IFileDialogs dialogs
    )
        : base(services, tags, dialogs, "ImageEditor")
    {
        _repository = repository;
        _view = Find<PictureBox>("_view");
        _resolution = Find<TextLabel>("_resolution");

        // Shared by the two handlers below: a file picked in the dialog gives the picture its
        // name, while a path typed by hand leaves the name alone.
        var chosen = ""; // in the dialog: who types a path may have named the picture before
        File.OnGetPath += path => chosen = path;
        _observer = new ImagePathObserver(File, _view, services.Life, services.SaveError);
        _observer.LoadingChanged += ShowSize;
        _observer.Loaded += given =>
        {
            // Set before Show, because ShowSize reads it for the note on a reduced picture.
            _newPicture = given;
            Show(given.Picture);
            if (File.Path == chosen)
                NameField.Text = Path.GetFileNameWithoutExtension(chosen);
        };
    }

    protected override string Title => "Редактор картинок";
    protected override string WarningTitle => "Сохранение картинки";
    protected override string SaveFailedText => "Сохранение картинки прервано. Ошибка:";
    protected override string DeleteFailedText => "Удаление не выполнено: ";
    protected override bool HasNewFile => _newPicture is not null;

    /// <param name="saved">Gets a copy of the new picture. Without it, one picture after the other can be added.</param>
    public void Open(TextureData record, Action<TextureData>? saved = null) =>
        Open(record, $"Текстура{record.Name}", besidePicker: saved is not null, saved);

    public override void ParseData(TextureData record)
    {
        // Goes first: it sets Data and, through ShowNothing, clears _newPicture, and the check
        // after decoding relies on both.
        base.ParseData(record);
        File.Reset();
        if (record.data is { Length: > 0 } file)
            Run(async _ =>
            {
                var picture = new Picture(await Task.Run(() => Pixels.Decode(file)));
                // Decoding runs in the background. Meanwhile another record may have been opened
                // or a new file loaded, and the old picture must not replace that.
                if (Data == record && _newPicture is null)
                    Show(picture);
            });
    }

    protected override string? Validate()
    {
        if (_observer.IsLoading)
            return "Картинка ещё загружается. Подождите немного!";
        if (File.TextInput.Text != File.Path)
            return "Выбранный файл не загрузился. Выберите другой!";
        // Catches both no picture and one already destroyed.
        if (_view.Picture is not { IsDestroyed: false })
            return "Для того чтобы сохранить картинку, нужно добавить текстуру!";
        if (string.IsNullOrWhiteSpace(NameField.Text))
            return "Для того чтобы сохранить картинку, нужно добавить имя!";
        return null;
    }

    protected override void ShowNothing()
    {
        // The observer lets go first, then the new file is cleared, so that ShowSize, called from
        // Show, finds neither and leaves the text empty.
        _observer.Forget();
        _newPicture = null;
        Show(null);
    }

    protected override TextureData Copy(TextureData record) => record.Copy();

    protected override async Task Send(TextureData record)
    {
        // Kept aside, as _newPicture may change during the save. A file chosen meanwhile stays
        // unsaved and HasNewFile stays true. If the save throws, the file is kept too, and the
        // next try sends it again.
        var picture = _newPicture;
        if (picture is not null)
            record.data = picture.File;
        await _repository.Save(record);
        if (_newPicture == picture) // else another one was chosen meanwhile
            _newPicture = null;
    }

    protected override Task Delete(TextureData record) => _repository.Delete(record.ID);

    private void Show(Picture? picture)
    {
        // The view owns its picture, so the replaced one is destroyed here. Showing the same one
        // again must not destroy it.
        if (_view.Picture != picture)
            _view.Picture?.Destroy();
        _view.Picture = picture;
        ShowSize();
    }

    private void ShowSize()
    {
        _resolution.Text =
            _observer.IsLoading ? "Картинка загружается…"
            : _view.Picture is { } shown ? $"{shown.Width}x{shown.Height}"
            : "";
        // Only a new file carries its given size, so a stored picture shows just its own, such as
        // 800x600.
        if (_newPicture is { IsSmaller: true, GivenSize: var given } && !_observer.IsLoading)
            _resolution.Text += $"\nУменьшена с {given.X}x{given.Y}: больше на экране не видно";
    }
}
