using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.WorkDesk;

/// <summary>The tests that the child has taken. A tap on one tells how it went.</summary>
public sealed class CompletedTestsViewState : LearnedList
{
    private const int MostTests = 4;

    private readonly ProgressManagerService _progressManager;
    private readonly TestResultsViewState _testResults;
    private readonly CardRows<CompletedTestItem, (CompletedTestData Test, CompletedTestSeason Season)> _cards;

    public CompletedTestsViewState(
        SceneLife life,
        ILoadWheel wheel,
        TimeProvider time,
        ProgressManagerService progressManager,
        TestResultsViewState testResults
    )
        : base(life, wheel, time, "Тесты", "learned/tests", "Здесь будут тесты, которые ты пройдёшь.")
    {
        _progressManager = progressManager;
        _testResults = testResults;
        _cards = new(Items, inRow: 4, spacing: 24, MakeCard, card => card.Content)
        {
            Fill = (card, entry) => card.Load(entry.Test, entry.Season),
            Clear = card => card.Content.Visible = false,
        };
        Items.RowHeight = 740;
    }

    public void LoadTestsViewState()
    {
        ShowSelf();
        AmplitudeService.LogEvent("View_Screen_Tests");
        (CompletedTestData, CompletedTestSeason)[] tests =
        [
            .. _progressManager
                .GetCompletedTests()
                .Take(MostTests)
                .SelectMany(test => CompletedTestSeason.Of(test.Title).Select(season => (test, season))),
        ];
        ShowText(isEmpty: tests.Length == 0);
        _cards.Show(tests);
    }

    private CompletedTestItem MakeCard()
    {
        var card = new CompletedTestItem();
        card.Tapped += _testResults.Show;
        return card;
    }
}
