using Myra.Graphics2D;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>One sound: its file, name and tags. Beside the picker it takes the right part of the page.</summary>
public sealed class SoundEditorView : EditorViewAbstract<SoundData>
{
    private static readonly string[] s_kinds = [".ogg", ".wav"];

    private readonly PageServices _services;
    private readonly SoundEditor _editor;
    private readonly TagsHandler _tagsHandler;
    private readonly Clock _clock;
    private readonly SoundsPlayer _player;
    private readonly FileInputController _file;
    private readonly TextFieldView _name;
    private readonly TagsInputField _tags;
    private readonly PressButton _saveAndNew;
    private readonly PressButton _delete;
    private SoundClip? _clip; // of the file that is chosen now
    private int _latest;
    private string? _newPath;
    private bool _isForNext;
    private Transfer? _transfer;
    private Action<SoundData>? _saved;
    private Action? _deleted;

    public SoundEditorView(
        PageServices services,
        SoundEditor editor,
        TagsHandler tags,
        IFileDialogs dialogs,
        SoundPlayer player,
        Clock clock
    )
        : base(services, "SoundEditor")
    {
        _services = services;
        _editor = editor;
        _tagsHandler = tags;
        _clock = clock;
        _player = new SoundsPlayer(player, services.Life, _ => Task.FromResult(_clip));
        _file = Find<FileInputController>("_file");
        _name = Find<TextFieldView>("_name");
        _tags = Find<TagsInputField>("_tags");
        _saveAndNew = Find<PressButton>("SaveAndNewButton");
        _delete = Find<PressButton>("DeleteButton");

        Find<PlaySoundView>("_play").UpdateView(new SoundToPlay(0, _player));
        _file.Construct(dialogs);
        _file.PathChanged += path => Run(ended => SetFileToClip(path, ended));
        _tags.Construct(tags);
        _saveAndNew.Click += (_, _) =>
            Run(async _ =>
            {
                _isForNext = true;
                var isSaved = await Save();
                _isForNext = false;
                if (isSaved)
                    ParseData(new SoundData());
            });
    }

    protected override string Title => "Редактор звуков";
    protected override string WarningTitle => "Сохранение звука";
    protected override string SaveFailedText => _isForNext ? "Звук не сохранен:" : "Сохранение звука прервано. Ошибка:";

    protected override bool HasChanges =>
        Data is { } record
        && (
            _newPath is not null
            || _name.TextInput.Text != (record.Name ?? "")
            || !_tags.Tags.SequenceEqual(record.tags)
        );

    /// <param name="saved">Gets a copy of the new sound. Without it, one sound after the other can be added.</param>
    public void Open(
        SoundData record,
        Action<SoundData>? saved = null,
        Action? deleted = null,
        bool besidePicker = false
    )
    {
        _saved = saved;
        _deleted = deleted;
        _saveAndNew.Visible = saved is null;
        Content.Margin = new Thickness(besidePicker ? EditorFrame.BrowserRight - 8 : EditorFrame.SideWidth, 0, 0, 0);
        _transfer = _services.Header.SetCurrent(
            $"Звук : {(string.IsNullOrEmpty(record.Name) ? "Новый" : record.Name)}",
            closeAction: Cancel
        );
        _transfer.RequestAction = MayLeave;
        ParseData(record);
        Open();
    }

    public override void Open() => SetActive(true);

    public override void Cancel()
    {
        _saved = null;
        _deleted = null;
        Show(null);
        base.Cancel();
    }

    public override void ParseData(SoundData record)
    {
        Data = record;
        _newPath = null;
        _file.Reset(record.FilePath);
        _name.TextInput.Text = record.Name;
        _tags.Reset(record.tags);
        _delete.Enabled = !record.IsBlank;
        Show(null);
        var load = ++_latest;
        Run(async _ =>
        {
            var clip = await SoundUploader.Load(record, _clock);
            if (load == _latest)
                Show(clip);
        });
    }

    protected override string? Validate()
    {
        var path = _file.TextInput.Text;
        if (path.Length > 0 && !s_kinds.Contains(Path.GetExtension(path), StringComparer.OrdinalIgnoreCase))
            return "Поддерживаются только форматы ogg и wav!"; // a child's program plays no other file
        if (_clip is null || path != _file.Path)
            return "Необходимо выбрать файл звука!";
        if (string.IsNullOrWhiteSpace(_name.TextInput.Text))
            return "Необходимо добавить имя!";
        return null;
    }

    protected override async Task Store()
    {
        var record = Data!.Copy();
        record.Name = _name.TextInput.Text;
        record.tags = _tags.Tags;
        record.Describe(_clip!.Form);
        record.Clip = _clip;
        if (_newPath is { } path)
        {
            record.data = await File.ReadAllBytesAsync(path); // it may be gone by now
            record.SetPath(path);
        }
        await _editor.Save(record);

        Data = record;
        _newPath = null;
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
                await _editor.Delete(Data!);
                _deleted?.Invoke();
                Leave();
            }
            catch (RequestException failure)
            {
                Logger.LogError($"Delete failed: {failure.Message}");
                _services.SaveError.Show("Звук не удален:", failure);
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

    private async Task SetFileToClip(string path, CancellationToken ended)
    {
        var load = ++_latest;
        Show(null); // nothing is stored with the sound of another file
        _newPath = path;
        var clip = await SoundUploader.Load(path, _clock, ended);
        if (load != _latest)
            return;
        Show(clip);
        if (clip is not null)
            _name.TextInput.Text = Path.GetFileNameWithoutExtension(path);
        else
            _services.SaveError.Show("Звук не загрузился:", "Файла нет, или это не звук ogg или wav.");
    }

    private void Leave()
    {
        _transfer!.RequestAction = null;
        _services.Header.GoBack(1);
    }

    private void Show(SoundClip? clip)
    {
        _player.Stop();
        _clip = clip;
        Find<PlaySoundView>("_play").Enabled = clip is not null;
        Find<TextLabel>("_length").Text = clip is null ? "" : $"{clip.Length.TotalSeconds:0.0} с";
    }
}
