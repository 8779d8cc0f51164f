/*
 * Lists the additional programmes and leads on to a programme's editor, its lessons or its test.
 * Restart switches the page on and reads the list into _courses and the table, keeping the running
 * load in _loading. A click on a row waits for that load and then looks the programme up by id, so
 * the editor gets the record just read and not the one the row was drawn from. A new programme is
 * created on the server first and then opened in the same editor.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The programmes that children can follow beside the main one. Each has lessons and a test.</summary>
public sealed class AdditionalCoursesTableView : EditorPage
{
    /// <summary>The server keeps a picture for programmes that have none of their own yet.</summary>
    private const int DefaultPreview = 1600;

    private readonly PageServices _services;
    private readonly ApiLessonRepository _repository;
    private readonly AdditionalCourseEditorView _editor;
    private readonly Random _random;
    private readonly TableView _view;
    private readonly Table<AdditionalCourseInfo> _table;
    private IReadOnlyList<AdditionalCourseInfo> _courses = [];
    /// <summary>
    /// Completed from the start, so that awaiting it before any load passes at once.
    /// </summary>
    private Task _loading = Task.CompletedTask;
    private bool _inProcess;

    public AdditionalCoursesTableView(
        PageServices services,
        ApiLessonRepository repository,
        AdditionalCourseEditorView editor,
        AdditionalLessonsTableView lessons,
        TestsTable tests,
        LessonDoor door,
        Random random
    )
        : base(services.Life, "AdditionalCoursesTable")
    {
        (_services, _repository, _editor, _random) = (services, repository, editor, random);
        // The columns are id with name, ages, a button to the lessons and a button to the test.
        _table = new(
            course => $"{course.Id}: {course.Name}",
            course => string.Join("  ", course.AgeGroupIds.Order().Select(id => Ages((AgeGroup)id))),
            course => new ButtonData(BtnAction: () =>
            {
                SetActive(false);
                lessons.Open(course);
            }),
            course => new ButtonData(BtnAction: () =>
                door.Open(this, cancel => tests.OpenAdditionalTest(course, cancel))
            )
        );
        _view = Find<TableView>("_programmes");
        _view.UseFilters(Find<FilterFieldView>("NameFilterField"), Find<FilterFieldView>("AgeFilterField"));
        _view.SelectRowAction += row =>
        {
            // Only the id is taken from the row. The record behind it may be out of date by the
            // time the editor opens.
            var id = _table.GetMainCell(row)!.Id;
            Run(_ => EditLatest(id));
        };
        Find<PressButton>("AddButton").Click += (_, _) => Run(_ => AddProgramme());
    }

    public override void Open() =>
        _services.Header.SetNewCurrent(
            "Дополнительные программы",
            root =>
            {
                (root.OpenAction, root.CloseAction) = (Restart, Cancel);
                _view.BeginAnew();
                Restart();
            }
        );

    /// <summary>
    /// Keeps what stands before the first space of the description, so that several groups fit in
    /// one cell. A description without a space stays whole.
    /// </summary>
    private static string Ages(AgeGroup group) => group.GetDescription().Split(' ')[0];

    private void Restart()
    {
        SetActive(true);
        Run(ended => _loading = _services.SaveError.Watch("Программы не загружены. Ошибка:", Load(ended)));
    }

    private async Task Load(CancellationToken ended)
    {
        // If the request fails, the exception leaves before anything is assigned, so _courses and
        // the table still hold the former list together.
        _courses = await _view.Await(_repository.GetAllAdditionalCourses(ended));
        _table.Clear();
        foreach (var course in _courses)
            _table.AddRow(course);
        _view.SetTable(_table);
    }

    /// <summary>While the list is being read again, its rows still show what was stored before.</summary>
    private async Task EditLatest(int id)
    {
        await _loading;
        // Nothing happens if the page was left during the wait or the programme is no longer in
        // the list.
        if (IsContentActive && _courses.FirstOrDefault(course => course.Id == id) is { } latest)
            Edit(latest);
    }

    private void Edit(AdditionalCourseInfo course)
    {
        SetActive(false);
        _editor.Open(course);
    }

    private async Task AddProgramme()
    {
        if (_inProcess)
            return;
        // Set before the first await, so a second click during the request returns above and
        // creates no second programme.
        _inProcess = true;
        try
        {
            // Next leaves out its upper bound, so the number runs from 10000 to 89999. It helps to
            // tell new programmes apart but does not make the name unique.
            var course = await _repository.CreateAdditionalCourse(
                new()
                {
                    Name = $"Новая доп_программа{_random.Next(10000, 90000)}",
                    Description = "Some description",
                    ShortDescription = "Short descr",
                    GameDataId = DefaultPreview,
                    AgeGroupIds = [(int)AgeGroup.age2_3, (int)AgeGroup.age3_4],
                }
            );
            // If staff left the page meanwhile, the programme still exists on the server and the
            // editor just doesn't open.
            if (IsContentActive)
                Edit(course);
        }
        catch (RequestException failure)
        {
            Logger.LogError($"Add programm failed: {failure.Message}");
            _services.SaveError.Show("Добавление программы не выполнено. Ошибка:", failure);
        }
        finally
        {
            _inProcess = false;
        }
    }
}
