using Zorvishek.Engine.Sound;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>The sound picker: <c>await browser.Pick("задания")</c>. Sounds can be heard before one is chosen.</summary>
public sealed class SoundBrowserView : LibraryBrowserView<SoundData>
{
    private readonly PageServices _services;
    private readonly SoundsTable _sounds;
    private readonly SoundEditorView _editor;
    private readonly SoundsPlayer _player;
    private readonly TableView _view;
    private Table<(int Id, string Name)>? _table;
    private Task _choosing = Task.CompletedTask;

    public SoundBrowserView(
        PageServices services,
        HeaderPath path,
        SoundsTable sounds,
        TagsHandler tags,
        SoundEditorView editor,
        SoundPlayer player
    )
        : base(services, path, tags, "SoundBrowser")
    {
        _services = services;
        _sounds = sounds;
        _editor = editor;
        _player = new SoundsPlayer(player, services.Life, sounds.LoadClip);
        _view = Find<TableView>("_sounds");
        _view.UseFilters(Find<FilterFieldView>("_name"));
        _view.SelectRowAction += row =>
            Run(_ => _choosing = _choosing.IsCompleted ? Select(_table!.GetMainCell(row).Id) : _choosing);
    }

    protected override string ListFailedText => "Звуки не загружены:";

    protected override async Task LoadList(IReadOnlyList<string> tags, CancellationToken ended)
    {
        _table = await _view.Await(_sounds.LoadSoundsInfo(_player, tags, ended));
        _view.SetTable(_table);
    }

    protected override void OpenEditor(Action<SoundData> saved)
    {
        _player.Stop();
        _editor.Open(new SoundData(), saved, besidePicker: true);
    }

    protected override void Rest() => _player.Stop();

    private async Task Select(int id)
    {
        if (await _sounds.LoadSingleSound(id) is { } sound)
            Choose(sound.Copy());
        else
            _services.SaveError.Show($"Звук ({id}) не загружен:", SoundsTable.Gone);
    }
}
