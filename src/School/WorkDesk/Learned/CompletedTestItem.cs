using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.WorkDesk;

/// <summary>A test that the child has taken, with its score.</summary>
public sealed class CompletedTestItem
{
    private readonly Layout _layout = Layout.Load("CompletedTest");

    public CompletedTestItem() =>
        _layout.Find<PressButton>("TestCard").Click += (_, _) =>
        {
            if (CompletedTest is not null)
                Tapped?.Invoke(this);
        };

    /// <summary>The child wants to see how it went.</summary>
    public event Action<CompletedTestItem>? Tapped;

    public Widget Content => _layout.Root;
    public CompletedTestData? CompletedTest { get; private set; }
    public int StarsForTest => LessonLable.StarsForTest(CompletedTest?.Percent ?? 0);

    /// <summary>What the child may call itself.</summary>
    public string Status => TestTitles.Of(CompletedTest?.Percent ?? 0);

    public void Load(CompletedTestData completedTest, CompletedTestSeason testSeason)
    {
        CompletedTest = completedTest;
        Content.Id = $"test-{completedTest.ID}";
        Content.Visible = true;
        _layout.Find<PictureBox>("_icon").Source = testSeason.Icon;
        _layout.Find<PictureBox>("_body").Color = testSeason.Body;
        var name = _layout.Find<TextLabel>("_nameText");
        name.Text = completedTest.Title;
        name.FitOrCut(new(364, 168), 28, 24);
        _layout.Find<TextLabel>("_statusText").Text = Status;
        _layout.Find<TextLabel>("_testCompletedAmount").Text = $"{completedTest.Percent}/100";
        _layout.Find<RowPanel>("_stars").ShowStars(StarsForTest, size: 56);
    }
}
