/*
 * Edits one sound record: its name, its audio file and a preview of it. ParseData loads the stored
 * sound and SetFileToClip a newly picked file, and both put the result into one clip that serves
 * the preview, Validate and Send. Each load takes a number from a shared counter, and a result
 * whose number is no longer the latest is dropped. The bytes of a picked file wait in the view
 * until Send moves them into the record and SoundEditor stores it.
 */
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Sound;
using Zorvishek.Records;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>One sound.</summary>
public sealed class SoundEditorView : LibraryEditorView<SoundData>
{
    private readonly PageServices _services;
    private readonly SoundEditor _editor;
    private readonly GivenSound _given;
    private readonly Clock _clock;
    private readonly SoundsPlayer _player;
    private SoundClip? _clip; // of the file that is chosen now
    /// <summary>
    /// The number of the newest load. A load that finds another number here after its awaits was
    /// overtaken and must not touch the view.
    /// </summary>
    private int _latest;
    /// <summary>
    /// Bytes of a picked file that is not stored yet; null means that the record keeps the sound it
    /// has.
    /// </summary>
    private byte[]? _newFile;

    public SoundEditorView(
        PageServices services,
        SoundEditor editor,
        TagsHandler tags,
        IFileDialogs dialogs,
        SoundPlayer player,
        GivenSound given,
        Clock clock
    )
        : base(services, tags, dialogs, "SoundEditor")
    {
        _services = services;
        _editor = editor;
        _given = given;
        _clock = clock;
        // There is one sound here, so the id is ignored. _clip is read at each play, so a change
        // of file needs no new player.
        _player = new SoundsPlayer(player, services.Life, _ => Task.FromResult(_clip));
        Find<PlaySoundView>("_play").UpdateView(new SoundToPlay(0, _player));
        File.PathChanged += path => Run(ended => SetFileToClip(path, ended));
    }

    protected override string Title => "Редактор звуков";
    protected override string WarningTitle => "Сохранение звука";
    protected override string SaveFailedText => IsForNext ? "Звук не сохранен:" : "Сохранение звука прервано. Ошибка:";
    protected override string DeleteFailedText => "Звук не удален:";
    protected override bool HasNewFile => _newFile is not null;

    /// <param name="saved">Gets a copy of the new sound. Without it, one sound after the other can be added.</param>
    public void Open(
        SoundData record,
        Action<SoundData>? saved = null,
        Action? deleted = null,
        bool besidePicker = false
    ) =>
        Open(
            record,
            $"Звук : {(string.IsNullOrEmpty(record.Name) ? "Новый" : record.Name)}",
            besidePicker,
            saved,
            deleted
        );

    public override void ParseData(SoundData record)
    {
        base.ParseData(record);
        File.Reset(record.FilePath);
        // Raised before the load starts, so that a file still being read for the record before
        // loses its claim, too.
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
        var path = File.TextInput.Text;
        if (Path.GetExtension(path) == ".mp3")
            return "Поддерживаются только форматы ogg и wav!"; // says more than that there is no sound yet
        // The clip counts only while the text still equals File's path: a text edited since then
        // is refused although a clip is there.
        if (_clip is null || path != File.Path)
            return "Необходимо выбрать файл звука!";
        if (string.IsNullOrWhiteSpace(NameField.Text))
            return "Необходимо добавить имя!";
        return null;
    }

    protected override void ShowNothing()
    {
        _newFile = null;
        Show(null);
    }

    protected override SoundData Copy(SoundData record) => record.Copy();

    /// <summary>
    /// Needs a clip, which Validate demands.
    /// </summary>
    protected override async Task Send(SoundData record)
    {
        record.Describe(_clip!.Form);
        record.Clip = _clip;
        // Kept to tell after the await, by reference, whether the bytes just sent are still the
        // chosen ones.
        var file = _newFile;
        if (file is not null)
        {
            (record.data, record.Extension) = (file, _clip.Extension);
            record.SetPath(null); // or the record would read the old file once more
        }
        // When this throws, _newFile stays, so another attempt sends the same bytes again.
        await _editor.Save(record);
        if (_newFile == file) // else another one was chosen meanwhile
            _newFile = null;
    }

    protected override Task Delete(SoundData record) => _editor.Delete(record);

    private async Task SetFileToClip(string path, CancellationToken ended)
    {
        var load = ++_latest;
        ShowNothing(); // a record is never stored with the sound of another file
        try
        {
            // Cancelling ends the wait, not the read itself. Its exception passes the catch filter
            // below and leaves the method.
            var file = await _given.Read(path).WaitAsync(ended);
            var clip = await Task.Run(() => SoundClip.Read(file, path), ended);
            if (load != _latest)
                return;
            // No await stands between these assignments, so the bytes and the clip belong to the
            // same file.
            _newFile = file;
            Show(clip);
            // Replaces a name that was already typed: "animals/cat.ogg" gives "cat".
            NameField.Text = Path.GetFileNameWithoutExtension(path);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            // The failure of an overtaken load is dropped, as it concerns a file that is no longer
            // chosen.
            if (load != _latest)
                return;
            _services.SaveError.Show("Звук не загрузился:", failure);
            File.Refuse(FailureWords.Of(failure)); // the message is soon closed
        }
    }

    private void Show(SoundClip? clip)
    {
        // Also makes a play that is still loading drop its clip, so the old sound can't start
        // after the change.
        _player.Stop();
        _clip = clip;
        Find<PlaySoundView>("_play").Enabled = clip is not null;
        // A clip of 2.46 seconds shows 2.5, with the decimal sign of the current culture.
        Find<TextLabel>("_length").Text = clip is null ? "" : $"{clip.Length.TotalSeconds:0.0} с";
    }
}
