using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>One name: its other forms, and how it is said in each tone.</summary>
public sealed class VoicedNamesEditorView : EditorViewAbstract<NameByNames>
{
    /// <summary>What a new record is called.</summary>
    public const string DefaultNewChildName = "Somechildname";

    private readonly PageServices _services;
    private readonly VoicedNamesTable _names;
    private readonly SoundEditorView _soundEditor;
    private readonly InputBox _name;
    private readonly VerticalStackPanel _forms;
    private readonly Dictionary<NameVariants, SoundToNameBtn> _soundButtons = [];
    private VoicedName _sounds = new();

    public VoicedNamesEditorView(PageServices services, VoicedNamesTable names, SoundEditorView soundEditor)
        : base(services, "VoicedNamesEditor")
    {
        _services = services;
        _names = names;
        _soundEditor = soundEditor;
        _name = Find<TextFieldView>("_name").TextInput;
        _forms = Find<VerticalStackPanel>("_forms");
        NameByNameRow.Normalise(_name);
        _name.TextChangedByUser += (_, _) => Data!.Name = _name.Text;
        Find<PressButton>("AddNameTagButton").Click += (_, _) => _forms.Widgets.Add(new NameByNameRow(""));
        foreach (var tone in Enum.GetValues<NameVariants>())
        {
            var button = _soundButtons[tone] = new SoundToNameBtn(tone, EditRecording);
            Find<VerticalStackPanel>("_sounds").Widgets.Add(button);
        }
    }

    protected override string Title => "Редактор озвучки имени";
    protected override string WarningTitle => "Сохранение озвучки имени";
    protected override string SaveFailedText => "Сохранение озвучки имени прервана. Ошибка:";

    protected override bool HasChanges =>
        Data is { } record
        && (
            _names.IsNew
                ? record.Name != DefaultNewChildName || Forms.Count > 0 || record.SoundsIDs.Count > 0
                : record.Name != _names.SelectedName || !Forms.SequenceEqual(_names.SelectedNamesToMatch)
        );

    /// <summary>What stands in the rows, without empty ones and the name itself.</summary>
    private List<string> Forms =>
        [
            .. _forms
                .Widgets.Cast<NameByNameRow>()
                .Select(row => row.Name)
                .Where(form => !string.IsNullOrWhiteSpace(form) && form != _name.Text),
        ];

    public void Open(NameByNames record, VoicedName sounds)
    {
        _sounds = sounds;
        Open(record, "Редактор имени");
    }

    public override void ParseData(NameByNames record)
    {
        Data = record;
        _name.Text = record.Name;
        record.NamesToMatch.RemoveAll(form => form == record.Name);
        _forms.Widgets.Clear();
        foreach (var form in record.NamesToMatch)
            _forms.Widgets.Add(new NameByNameRow(form));
        foreach (var (tone, button) in _soundButtons)
            button.SetSound(_sounds.Sounds[tone]);
    }

    protected override string? Validate()
    {
        if (_sounds.Sounds[NameVariants.Main].IsBlank)
            return "Необходимо добавить Main файл звука!";
        if (string.IsNullOrWhiteSpace(_name.Text))
            return "Необходимо добавить имя!";

        var others = _names.AllTableNames.ToList();
        if (!_names.IsNew)
        {
            foreach (var own in _names.SelectedNamesToMatch.Prepend(_names.SelectedName))
                others.Remove(own);
        }
        var taken = Forms.Append(_name.Text).Intersect(others).ToList();
        return taken.Count > 0 ? $"Эти имена уже существуют: {string.Join(',', taken)}" : null;
    }

    protected override async Task<NameByNames> Store(NameByNames record)
    {
        record.Name = _name.Text;
        record.NamesToMatch = Forms;
        await _names.Save(record);
        return record;
    }

    protected override void Remove() =>
        Run(async _ =>
        {
            if (!_names.IsNew)
                await Delete(() => _names.Delete(Data!), "Имя не удалено:");
            Leave();
        });

    protected override void Lock(bool isLocked)
    {
        base.Lock(isLocked);
        Find<PressButton>("DeleteButton").Enabled = !isLocked;
    }

    private void EditRecording(NameVariants tone)
    {
        SetActive(false);
        _soundEditor.Open(
            _sounds.Sounds[tone],
            saved: sound => Run(_ => Take(tone, (VoiceItem)sound, "Звук не сохранен в конфигурации озвучки имени:")),
            deleted: () =>
                Run(_ =>
                    Take(
                        tone,
                        new VoiceItem(tone),
                        "Звук удален, но конфигурация озвучки без этого звука не сохранена:"
                    )
                )
        );
    }

    /// <summary>The recording itself is stored already, so a stored name learns of it at once.</summary>
    private async Task Take(NameVariants tone, VoiceItem sound, string failedText)
    {
        var record = Data!;
        _sounds.Sounds[tone] = sound;
        _soundButtons[tone].SetSound(sound);
        while (record.SoundsIDs.Count <= (int)tone)
            record.SoundsIDs.Add(0);
        record.SoundsIDs[(int)tone] = sound.ID;
        if (_names.IsNew)
            return;
        try
        {
            await _names.Save(record);
        }
        catch (WebApi.RequestException failure)
        {
            Logger.LogError($"Save failed: {failure.Message}");
            _services.SaveError.Show(failedText, failure);
        }
    }
}
