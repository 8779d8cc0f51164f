using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The lessons of one additional programme. They are added at its end, and can be taken out of it.</summary>
public sealed class AdditionalLessonsTableView : EditorPage
{
    private readonly PageServices _services;
    private readonly AdditionalLessonsTable _lessons;
    private readonly WorkNotices _notices;
    private readonly ILoadWheel _wheel;
    private readonly TableView _view;
    private readonly CheckButton _toggleDeleteMode;
    private readonly Table<Lesson> _table = new(
        lesson => lesson.WeekNum,
        lesson => lesson.InWeekIndex + 1,
        lesson => lesson.Name
    );
    private AdditionalCourseInfo _course = new();
    private bool _isDetaching;

    public AdditionalLessonsTableView(
        PageServices services,
        AdditionalLessonsTable lessons,
        LessonDoor door,
        WorkNotices notices,
        ILoadWheel wheel
    )
        : base(services.Life, "AdditionalLessonsTable")
    {
        (_services, _lessons, _notices, _wheel) = (services, lessons, notices, wheel);
        _toggleDeleteMode = Find<CheckButton>("ToggleDeleteMode");
        _view = Find<TableView>("_lessons");
        _view.UseFilters(Find<FilterFieldView>("NumFilterField"), Find<FilterFieldView>("NameFilterField"));
        _view.SelectRowAction += row =>
        {
            var lesson = _table.GetMainCell(row)!;
            if (_toggleDeleteMode.IsChecked)
                Run(ended => Detach(lesson, ended));
            else
                door.Open(this, cancel => lessons.OpenLesson(_course, lesson, cancel));
        };
        Find<PressButton>("AddButton").Click += (_, _) =>
            door.Open(this, cancel => lessons.CreateLesson(_course, cancel));
    }

    public void Open(AdditionalCourseInfo course)
    {
        _course = course;
        _services.Header.SetCurrent(course.Name, Open, Cancel);
        Open();
    }

    public override void Open()
    {
        _table.Clear();
        _view.SetTable(_table);
        _toggleDeleteMode.IsChecked = false;
        SetActive(true);
        Run(Load);
    }

    private async Task Load(CancellationToken ended)
    {
        using var loading = _notices.Loading();
        var course = _course;
        try
        {
            var lessons = await _lessons.LoadLessons(course, ended);
            if (course != _course)
                return;
            _table.Clear();
            foreach (var lesson in lessons)
                _table.AddRow(lesson);
            _view.SetTable(_table);
        }
        catch (RequestException failure)
        {
            Logger.LogError(failure.Message);
            _services.SaveError.Show("Уроки не загружены. Ошибка:", failure);
        }
    }

    private async Task Detach(Lesson lesson, CancellationToken ended)
    {
        if (_isDetaching)
            return;
        _isDetaching = true;
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            await _lessons.DetachLesson(lesson, ended);
            _toggleDeleteMode.IsChecked = false;
        }
        catch (Exception failure) when (!ended.IsCancellationRequested)
        {
            Logger.LogError(failure.Message);
            _services.SaveError.Show("Урок остался в программе. Ошибка:", failure);
        }
        finally
        {
            _isDetaching = false;
        }
        await Load(ended);
    }
}
