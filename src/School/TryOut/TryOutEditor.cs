/*
 * Sets up a staff editor whose menu leads to trial pages, so that its ways of opening, checking
 * and saving a record can be tried. The installer supplies the menu entries and the pages behind
 * them. TryOutNotes makes two records in memory and hands the chosen one to TryOutNote, which
 * shows it, validates it and stores it after a wait or refuses to. Edits live in those TryOutText
 * objects alone and last no longer than they do.
 */
using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Editor;

namespace Zorvishek.School;

/// <summary>The editor with pages to try its ways on: <c>--scene TryOutEditor</c>, then sign in as staff.</summary>
public sealed class TryOutEditorInstaller : EditorInstaller
{
    protected override void AddPages(ContainerBuilder builder)
    {
        // Entries and pages meet through the category: each of the five named here is given to one
        // page registered below, so the two lists have to change together.
        builder.RegisterInstance(
            new AdminPanelConfig([
                new("Заметки", AdminMenuCategoryType.MainProgram),
                new("Таблица", AdminMenuCategoryType.NamesOfPlayers),
                new("Файлы и тэги", AdminMenuCategoryType.ElementsOfRoom),
                new("Другая страница", AdminMenuCategoryType.AdditionalProgram),
                new("Игры", AdminMenuCategoryType.ContentSettings),
            ])
        );
        builder.RegisterPage<TryOutNotes>(AdminMenuCategoryType.MainProgram);
        // Has no category and so no menu entry. TryOutNotes takes it in its constructor and opens
        // it from there.
        builder.RegisterPage<TryOutNote>();
        builder.RegisterPage<TryOutTable>(AdminMenuCategoryType.NamesOfPlayers);
        builder.RegisterPage<TryOutFiles>(AdminMenuCategoryType.ElementsOfRoom);
        builder.RegisterPage<TryOutEmptyPage>(AdminMenuCategoryType.AdditionalProgram);
        builder.RegisterPage<TryOutGameEditors>(AdminMenuCategoryType.ContentSettings);
    }
}

public sealed record TryOutText(string Title)
{
    /// <summary>
    /// Starts empty, so a new record doesn't pass Validate until something is typed.
    /// </summary>
    public string Text { get; set; } = "";
}

/// <summary>A first page: from here the way leads on.</summary>
public sealed class TryOutNotes : EditorPage
{
    public TryOutNotes(SceneLife life, TryOutNote note)
        : base(life, "TryOutNotes")
    {
        foreach (var title in (string[])["Письмо", "Очень длинная заметка с длинным названием"])
        {
            var text = new TryOutText(title);
            var button = new PressButton("staff-choice") { Id = title, Text = title };
            // The handler keeps the record made for this button, so opening the same title again
            // shows the text stored last. The list hides itself before the note opens.
            button.Click += (_, _) =>
            {
                SetActive(false);
                note.Open(text);
            };
            Find<VerticalStackPanel>("_notes").Widgets.Add(button);
        }
    }
}

/// <summary>A record that takes two seconds to save, or can't be saved.</summary>
public sealed class TryOutNote : EditorViewAbstract<TryOutText>
{
    private readonly Clock _clock;
    private readonly TextFieldView _text;

    public TryOutNote(PageServices services, Clock clock)
        : base(services, "TryOutNote")
    {
        _clock = clock;
        _text = Find<TextFieldView>("_text");
        var (size, number) = (Find<HorizontalSlider>("_size"), Find<SliderTextField>("_sizeText"));
        // ValueChanged tells of later changes, so the starting value has to be copied to the
        // number once by hand as well.
        size.ValueChanged += (_, _) => number.SetNumber(size.Value);
        number.SetNumber(size.Value);
    }

    protected override string Title => "Заметка";
    protected override string SaveFailedText => "Сохранение заметки прервано. Ошибка:";
    /// <summary>
    /// False until a record is opened. After that it compares the field with the record, so it
    /// turns false again once Store has written the text back.
    /// </summary>
    protected override bool HasChanges => Data is { } note && note.Text != _text.TextInput.Text;

    public void Open(TryOutText note) => Open(note, note.Title);

    public override void ParseData(TryOutText record)
    {
        Data = record;
        _text.TextInput.Text = record.Text;
    }

    protected override string? Validate()
    {
        // One character is enough, even a space. Otherwise a single assignment both marks the
        // field and returns the message.
        if (_text.TextInput.Text is { Length: > 0 })
            return null;
        return _text.Error = "Заметка пуста.";
    }

    protected override void AfterSave() { } // staff go on writing

    protected override async Task<TryOutText> Store(TryOutText record)
    {
        // Read before the wait: if "a" is being saved and "ab" is typed meanwhile, the record gets
        // "a" and HasChanges stays true.
        var text = _text.TextInput.Text;
        await Task.Delay(TimeSpan.FromSeconds(2), _clock);
        // Looked at after the wait, so the box can still be ticked while saving. The throw comes
        // before the record is touched, which leaves its old text in place.
        if (Find<CheckButton>("_refuses").IsChecked)
            throw new StaffException("Сервер не отвечает.");
        record.Text = text;
        return record;
    }
}

public sealed class TryOutEmptyPage(SceneLife life) : EditorPage(life, "TryOutEmptyPage");
