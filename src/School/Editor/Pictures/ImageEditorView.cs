using Myra.Graphics2D;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>One picture of the library: its file, name and tags. Beside the picker it takes the right part of the page.</summary>
public sealed class ImageEditorView : EditorViewAbstract<TextureData>
{
    private readonly PageServices _services;
    private readonly ContentDataRepository _repository;
    private readonly TagsHandler _tagsHandler;
    private readonly FileInputController _file;
    private readonly TextFieldView _name;
    private readonly TagsInputField _tags;
    private readonly PictureBox _view;
    private readonly TextLabel _resolution;
    private readonly PressButton _saveAndNew;
    private readonly PressButton _delete;
    private Picture? _newPicture;
    private Transfer? _transfer;
    private Action<TextureData>? _saved;

    public ImageEditorView(
        PageServices services,
        ContentDataRepository repository,
        TagsHandler tags,
        IFileDialogs dialogs,
        PictureLoader pictures
    )
        : base(services, "ImageEditor")
    {
        _services = services;
        _repository = repository;
        _tagsHandler = tags;
        _file = Find<FileInputController>("_file");
        _name = Find<TextFieldView>("_name");
        _tags = Find<TagsInputField>("_tags");
        _view = Find<PictureBox>("_view");
        _resolution = Find<TextLabel>("_resolution");
        _saveAndNew = Find<PressButton>("SaveAndNewButton");
        _delete = Find<PressButton>("DeleteButton");

        _file.Construct(dialogs);
        _file.OnGetPath += path => _name.TextInput.Text = Path.GetFileNameWithoutExtension(path);
        new ImagePathObserver(_file, _view, services.Life, pictures, services.SaveError).Loaded += picture =>
        {
            Show(picture);
            _newPicture = picture;
        };
        _tags.Construct(tags);
        _saveAndNew.Click += (_, _) =>
            Run(async _ =>
            {
                if (await Save())
                    ParseData(new TextureData());
            });
    }

    protected override string Title => "Редактор картинок";
    protected override string WarningTitle => "Сохранение картинки";
    protected override string SaveFailedText => "Сохранение картинки прервано. Ошибка:";

    protected override bool HasChanges =>
        Data is { } record
        && (
            _newPicture is not null
            || _name.TextInput.Text != (record.Name ?? "")
            || !_tags.Tags.SequenceEqual(record.tags)
        );

    /// <param name="saved">Gets a copy of the new picture. Without it, one picture after the other can be added.</param>
    public void Open(TextureData record, Action<TextureData>? saved = null)
    {
        _saved = saved;
        _saveAndNew.Visible = saved is null;
        Content.Margin = new Thickness(saved is null ? EditorFrame.SideWidth : EditorFrame.BrowserRight - 8, 0, 0, 0);
        _transfer = _services.Header.SetCurrent($"Текстура{record.Name}", closeAction: Cancel);
        _transfer.RequestAction = MayLeave;
        ParseData(record);
        Open();
    }

    public override void Open() => SetActive(true);

    public override void Cancel()
    {
        _saved = null;
        Show(null);
        base.Cancel();
    }

    public override void ParseData(TextureData record)
    {
        Data = record;
        _newPicture = null;
        _file.Reset();
        _name.TextInput.Text = record.Name;
        _tags.Reset(record.tags);
        _delete.Enabled = !record.IsBlank;
        Show(null);
        if (record.data is { Length: > 0 } file)
            Run(async _ =>
            {
                var picture = new Picture(await Task.Run(() => Pixels.Decode(file)));
                if (Data == record && _newPicture is null)
                    Show(picture);
            });
    }

    protected override string? Validate()
    {
        if (_view.Picture is not { IsDestroyed: false })
            return "Для того чтобы сохранить картинку, нужно добавить текстуру!";
        if (string.IsNullOrWhiteSpace(_name.TextInput.Text))
            return "Для того чтобы сохранить картинку, нужно добавить имя!";
        return null;
    }

    protected override async Task Store()
    {
        var record = Data!.Copy();
        record.Name = _name.TextInput.Text;
        record.tags = _tags.Tags;
        if (_newPicture is { } picture)
            record.data = await Task.Run(picture.Pixels.EncodePng);
        await _repository.Save(record);

        Data = record;
        _newPicture = null;
        await _tagsHandler.ReloadTags();
        _saved?.Invoke(record.Copy());
    }

    protected override void AfterSave() => Leave();

    protected override void Remove() =>
        Run(async _ =>
        {
            Lock(true);
            try
            {
                await _repository.Delete(Data!.ID);
                Leave();
            }
            catch (WebApi.RequestException failure)
            {
                Logger.LogError($"Delete failed: {failure.Message}");
                _services.SaveError.Show("Удаление не выполнено: ", failure);
            }
            finally
            {
                Lock(false);
            }
        });

    protected override void Lock(bool isLocked)
    {
        base.Lock(isLocked);
        _saveAndNew.Enabled = !isLocked;
        _delete.Enabled = !isLocked && Data?.IsBlank == false;
    }

    private void Leave()
    {
        _transfer!.RequestAction = null;
        _services.Header.GoBack(1);
    }

    private void Show(Picture? picture)
    {
        if (_view.Picture != picture)
            _view.Picture?.Destroy();
        _view.Picture = picture;
        _resolution.Text = picture is null ? "" : $"{picture.Width}x{picture.Height}";
    }
}
