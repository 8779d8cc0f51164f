/*
 * Shows one programme's lessons. A click opens a lesson or, in delete mode, takes it out after a
 * question. Lessons taken out go on a stack, from which the button puts the last one back. Both
 * ways run through Begin, which lets one change run at a time, and Change, which calls the server,
 * updates the stack and reads the list again. The page works on _course, so Open with a course has
 * to come before the Open without one, which the header uses to return.
 */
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
    private readonly ILoadWheel _wheel;
    private readonly TableView _view;
    private readonly CheckButton _toggleDeleteMode;
    private readonly PressButton _putBack;
    /// <summary>
    /// One stack serves all programmes, and only its top can be put back. If a lesson is taken out
    /// of programme 1 and then one out of programme 2, programme 1 offers nothing until the second
    /// is back.
    /// </summary>
    private readonly Stack<(int Course, Lesson Lesson)> _takenOut = []; // since the editor was opened
    private readonly Table<Lesson> _table = new(
        lesson => lesson.WeekNum,
        lesson => lesson.InWeekIndex + 1,
        lesson => lesson.Name,
        lesson => lesson.IsPublic ? "icon-check" : null
    );
    private AdditionalCourseInfo _course = new();
    /// <summary>
    /// The lessons as last read. IsProgrammeHeldBy counts the public ones here to choose the
    /// wording of the question.
    /// </summary>
    private IReadOnlyList<Lesson> _loaded = [];
    /// <summary>
    /// Completed from the start, so the first change may begin. While one runs, Begin hands back
    /// its task and the new request is dropped, not queued.
    /// </summary>
    private Task _change = Task.CompletedTask;

    public AdditionalLessonsTableView(
        PageServices services,
        AdditionalLessonsTable lessons,
        LessonDoor door,
        ILoadWheel wheel
    )
        : base(services.Life, "AdditionalLessonsTable")
    {
        (_services, _lessons, _wheel) = (services, lessons, wheel);
        _toggleDeleteMode = Find<CheckButton>("ToggleDeleteMode");
        _view = Find<TableView>("_lessons");
        _view.UseFilters(Find<FilterFieldView>("NumFilterField"), Find<FilterFieldView>("NameFilterField"));
        _view.SelectRowAction += row =>
        {
            // Read at the click and held by the callbacks, so a reload while the question is open
            // can't put another lesson in its place.
            var lesson = _table.GetMainCell(row)!;
            if (_toggleDeleteMode.IsChecked)
                services.ConfirmDelete.Show(
                    IsProgrammeHeldBy(lesson)
                        ? $"Убрать урок «{lesson.Name}» из программы? Других в ней нет, и дети не увидят и саму программу."
                        : $"Убрать урок «{lesson.Name}» из программы? Дети его больше не увидят.",
                    () => Begin(ended => Change(lesson, isTakenOut: true, ended)),
                    "Убрать"
                );
            else
                door.Open(this, cancel => lessons.OpenLesson(_course, lesson, cancel));
        };
        _putBack = Find<PressButton>("PutBackButton");
        // Peek runs only when the change really begins. The button is visible only while the top
        // of the stack belongs to this programme, so there is one to take.
        _putBack.Click += (_, _) => Begin(ended => Change(_takenOut.Peek().Lesson, isTakenOut: false, ended));
        Find<PressButton>("AddButton").Click += (_, _) =>
            door.Open(this, cancel => lessons.CreateLesson(_course, cancel));
    }

    public void Open(AdditionalCourseInfo course)
    {
        _course = course;
        _view.BeginAnew();
        _services.Header.SetCurrent(course.Name, Open, Cancel);
        Open();
    }

    public override void Open()
    {
        // The rows go at once, or those of the former programme would stand under the new title
        // while the lessons load.
        _view.Clear();
        _toggleDeleteMode.IsChecked = false;
        OfferToPutBack();
        SetActive(true);
        Run(Refresh);
    }

    private Task Refresh(CancellationToken ended) =>
        _services.SaveError.Watch("Уроки не загружены. Ошибка:", Load(ended));

    private async Task Load(CancellationToken ended)
    {
        using var loading = _services.Notices.Loading();
        var course = _course;
        var lessons = await _view.Await(_lessons.LoadLessons(course, ended));
        // Another programme was opened during the wait. Its own load fills the table, and this
        // late one must not overwrite it.
        if (course != _course)
            return;
        _table.Clear();
        _loaded = lessons;
        foreach (var lesson in lessons)
            _table.AddRow(lesson);
        _view.SetTable(_table);
    }

    /// <summary>Without this lesson children would find nothing in the programme, so it is hidden from them.</summary>
    private bool IsProgrammeHeldBy(Lesson lesson) =>
        _course.Active && lesson.IsPublic && _loaded.Count(other => other.IsPublic) == 1;

    /// <summary>
    /// False for an empty stack as well as for a lesson out of another programme.
    /// </summary>
    private void OfferToPutBack() => _putBack.Visible = _takenOut.TryPeek(out var last) && last.Course == _course.Id;

    /// <summary>Unless another change is under way.</summary>
    private void Begin(Func<CancellationToken, Task> change) =>
        Run(ended => _change = _change.IsCompleted ? change(ended) : _change);

    private async Task Change(Lesson lesson, bool isTakenOut, CancellationToken ended)
    {
        // Disposed at the end of the method, so the wheel turns until the list has been read
        // again.
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            // The stack changes only after the server call has succeeded. After a failure a lesson
            // still to be put back stays on top and can be tried again.
            if (isTakenOut)
            {
                await _lessons.DetachLesson(lesson, ended);
                _takenOut.Push((_course.Id, lesson));
            }
            else
            {
                await _lessons.PutBack(_course, lesson, ended);
                _takenOut.Pop();
            }
            _services.Notices.Tell(isTakenOut ? $"Убран: {lesson.Name}" : $"Возвращён: {lesson.Name}");
            // Delete mode lasts for one lesson: the next click on a row opens it.
            _toggleDeleteMode.IsChecked = false;
            OfferToPutBack();
        }
        catch (Exception failure) when (!ended.IsCancellationRequested)
        {
            _services.SaveError.Show(
                isTakenOut ? "Урок остался в программе. Ошибка:" : "Урок не вернулся в программу. Ошибка:",
                failure
            );
        }
        // Also after a failure that was shown. Places are counted anew on each load: with lessons
        // 1, 2 and 3 in a week and the second taken out, the third is now shown as 2.
        await Refresh(ended);
    }
}
