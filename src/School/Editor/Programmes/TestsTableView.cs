using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>The tests of an age group.</summary>
public sealed class TestsTableView : EditorPage, ITestsTableView
{
    private readonly PageServices _services;
    private readonly TestsTable _tests;
    private readonly TableView _view;
    private readonly Table<Lesson> _table = new(
        test => test.WeekNum,
        test => test.Name,
        test => test.IsPublic ? "icon-check" : null
    );
    private (AgeGroup Group, bool IsSeasonal) _shown;

    public TestsTableView(PageServices services, TestsTable tests, LessonDoor door)
        : base(services.Life, "TestsTable")
    {
        (_services, _tests) = (services, tests);
        _view = Find<TableView>("_tests");
        _view.UseFilters(Find<FilterFieldView>("NumFilterField"), Find<FilterFieldView>("NameFilterField"));
        _view.SelectRowAction += row =>
        {
            var test = _table.GetMainCell(row)!;
            door.Open(this, cancel => tests.OpenTest(_shown.Group, test, cancel));
        };
    }

    public void Open(AgeGroup ageGroup, bool isSeasonal)
    {
        _shown = (ageGroup, isSeasonal);
        _view.BeginAnew();
        _services.Header.SetCurrent(isSeasonal ? "Сезонные" : "Не сезонные", Open, Cancel);
        Open();
    }

    public override void Open()
    {
        _view.Clear();
        SetActive(true);
        Run(ended => _services.SaveError.Watch("Тесты не загружены. Ошибка:", Load(ended)));
    }

    private async Task Load(CancellationToken ended)
    {
        using var loading = _services.Notices.Loading();
        var asked = _shown;
        var tests = await _view.Await(_tests.LoadTests(asked.Group, asked.IsSeasonal, ended));
        if (asked != _shown)
            return;
        _table.Clear();
        foreach (var test in tests)
            _table.AddRow(test);
        _view.SetTable(_table);
    }
}
