/*
 * Lists the server's sounds, narrows them by id or name, and passes the chosen one to the editor.
 * Open empties the filters and loads the table; a click on a row fetches its record through
 * SoundsTable and opens a copy, while the add button opens an empty record. The header gets
 * Restart, which activates the list and loads it anew.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Sound;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>The sound library.</summary>
public sealed class SoundsTableView : EditorPage
{
    private readonly PageServices _services;
    private readonly SoundsTable _sounds;
    private readonly SoundEditorView _editor;
    private readonly SoundsPlayer _player;
    private readonly TableView _view;
    /// <summary>
    /// Null until the first load ends. Rows exist only after that, so the row handler uses it
    /// without a test.
    /// </summary>
    private Table<(int Id, string Name)>? _table;

    public SoundsTableView(PageServices services, SoundsTable sounds, SoundEditorView editor, SoundPlayer player)
        : base(services.Life, "SoundsTable")
    {
        _services = services;
        _sounds = sounds;
        _editor = editor;
        _player = new SoundsPlayer(player, services.Life, sounds.LoadClip);
        _view = Find<TableView>("_sounds");
        _view.UseFilters(Find<FilterFieldView>("_id"), Find<FilterFieldView>("_name"));
        _view.SelectRowAction += row => Run(_ => OpenSound(_table!.GetMainCell(row).Id));
        Find<PressButton>("AddButton").Click += (_, _) => OpenEditor(new SoundData());
    }

    public override void Open()
    {
        _services.Header.SetCurrent("Редактор звуков", Restart, Cancel);
        // Done here and not in Restart, which thereby keeps the filters and the place in the list.
        _view.BeginAnew();
        Restart();
    }

    public override void Cancel()
    {
        _player.Stop();
        base.Cancel();
    }

    private void Restart()
    {
        SetActive(true);
        Run(ended => _services.SaveError.Watch("Звуки не загружены:", Load(ended)));
    }

    private async Task Load(CancellationToken ended)
    {
        // Await holds the result back while a row is pressed, so a click is looked up in the table
        // that the person saw.
        _table = await _view.Await(_sounds.LoadSoundsInfo(_player, cancel: ended));
        _view.SetTable(_table);
    }

    private async Task OpenSound(int id)
    {
        // SoundsTable keeps the record for later calls, so the editor gets a copy. The page may
        // have been left during the load; then no editor opens.
        if (await _sounds.LoadSingleSound(id) is not { } sound)
            _services.SaveError.Show($"Звук ({id}) не загружен:", SoundsTable.Gone);
        else if (IsContentActive)
            OpenEditor(sound.Copy());
    }

    private void OpenEditor(SoundData sound)
    {
        _player.Stop();
        SetActive(false);
        _editor.Open(sound);
    }
}
