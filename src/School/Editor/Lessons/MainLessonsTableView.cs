using Myra.Graphics2D.UI;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>The lessons of one subject, a year of them.</summary>
public sealed class MainLessonsTableView : EditorPage
{
    private readonly PageServices _services;
    private readonly MainCourseEditor _editor;
    private readonly TableView _view;
    private readonly CheckButton _toggleDeleteMode;
    private readonly Table<Lesson> _table = new(
        lesson => lesson.WeekNum,
        lesson => lesson.Name,
        lesson => lesson.IsPublic ? "icon-check" : null
    );

    public MainLessonsTableView(PageServices services, MainCourseEditor editor, LessonDoor door)
        : base(services.Life, "MainLessonsTable")
    {
        (_services, _editor) = (services, editor);
        _toggleDeleteMode = Find<CheckButton>("ToggleDeleteMode");
        _view = Find<TableView>("_lessons");
        _view.UseFilters(Find<FilterFieldView>("NumFilterField"), Find<FilterFieldView>("NameFilterField"));
        _view.SelectRowAction += row =>
            door.Open(this, cancel => editor.OpenLesson(_table.GetMainCell(row)!, _toggleDeleteMode.IsChecked, cancel));
    }

    public override void Open()
    {
        _view.BeginAnew();
        _services.Header.SetCurrent(_editor.SelectedLessonsType.GetDescription(), Restart, Cancel);
        Restart();
    }

    private void Restart()
    {
        _view.Clear();
        SetActive(true);
        Run(ended => _services.SaveError.Watch("Уроки не загружены. Ошибка:", Load(ended)));
    }

    private async Task Load(CancellationToken ended)
    {
        using var loading = _services.Notices.Loading();
        var asked = (_editor.CurrentAgeGroup, _editor.SelectedLessonsType);
        var lessons = await _view.Await(_editor.LoadLessons(ended));
        if (!IsContentActive || asked != (_editor.CurrentAgeGroup, _editor.SelectedLessonsType))
            return;
        _table.Clear();
        foreach (var lesson in lessons)
            _table.AddRow(lesson);
        _toggleDeleteMode.IsChecked = false;
        _view.SetTable(_table);
    }
}
