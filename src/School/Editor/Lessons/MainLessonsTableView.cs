using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The lessons of one subject, a year of them.</summary>
public sealed class MainLessonsTableView : EditorPage
{
    private const int MaxOpeningTime = 80;

    private readonly PageServices _services;
    private readonly MainCourseEditor _editor;
    private readonly LessonEditorView _form;
    private readonly WorkNotices _notices;
    private readonly ILoadWheel _wheel;
    private readonly Clock _clock;
    private readonly TableView _view;
    private readonly CheckButton _toggleDeleteMode;
    private readonly Table<Lesson> _table = new(lesson => lesson.WeekNum, lesson => lesson.Name);
    private bool _isOpening;

    public MainLessonsTableView(
        PageServices services,
        MainCourseEditor editor,
        LessonEditorView form,
        WorkNotices notices,
        ILoadWheel wheel,
        Clock clock
    )
        : base(services.Life, "MainLessonsTable")
    {
        (_services, _editor, _form, _notices, _wheel, _clock) = (services, editor, form, notices, wheel, clock);
        _toggleDeleteMode = Find<CheckButton>("ToggleDeleteMode");
        _view = Find<TableView>("_lessons");
        _view.UseFilters(Find<FilterFieldView>("NumFilterField"), Find<FilterFieldView>("NameFilterField"));
        _view.SelectRowAction += row => Run(ended => Open(_table.GetMainCell(row)!, ended));
    }

    public override void Open()
    {
        _services.Header.SetCurrent(_editor.SelectedLessonsType.GetDescription(), Restart, Cancel);
        Restart();
    }

    private void Restart()
    {
        _table.Clear();
        _view.SetTable(_table);
        SetActive(true);
        Run(Load);
    }

    private async Task Load(CancellationToken ended)
    {
        using var loading = _notices.Loading();
        var asked = (_editor.CurrentAgeGroup, _editor.SelectedLessonsType);
        try
        {
            var lessons = await _editor.LoadLessons(ended);
            if (!IsContentActive || asked != (_editor.CurrentAgeGroup, _editor.SelectedLessonsType))
                return;
            _table.Clear();
            foreach (var lesson in lessons)
                _table.AddRow(lesson);
            _toggleDeleteMode.IsChecked = false;
            _view.SetTable(_table);
        }
        catch (RequestException failure)
        {
            Logger.LogError(failure.Message);
            _services.SaveError.Show("Уроки не загружены. Ошибка:", failure);
        }
    }

    private async Task Open(Lesson lesson, CancellationToken ended)
    {
        if (_isOpening)
            return;

        _isOpening = true;
        using var turning = _wheel.ShowLoadWheel();
        using var late = CancellationTokenSource.CreateLinkedTokenSource(ended);
        try
        {
            var opened = await _editor
                .OpenLesson(lesson, _toggleDeleteMode.IsChecked, late.Token)
                .WaitAsync(TimeSpan.FromSeconds(MaxOpeningTime), _clock, ended);
            if (!IsContentActive)
                return;
            SetActive(false);
            _form.Open(opened);
        }
        catch (TimeoutException)
        {
            Logger.LogError("[MainLessonsTableView] Reject loading lesson by timeout");
            _services.SaveError.Show("Ошибка загрузки", $"Загрузка длится больше {MaxOpeningTime} секунд");
            await late.CancelAsync();
        }
        catch (Exception failure) when (!ended.IsCancellationRequested)
        {
            Logger.LogError($"[MainCourseEditor] Load lesson failed: {failure.Message}");
            _services.SaveError.Show("Урок не открыт. Ошибка:", failure);
        }
        finally
        {
            _isOpening = false;
        }
    }
}
