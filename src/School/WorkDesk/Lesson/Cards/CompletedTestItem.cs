using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.WorkDesk;

/// <summary>A test that the child has taken, with its score.</summary>
public sealed class CompletedTestItem
{
    private const int Stars = 5;

    public CompletedTestItem(CompletedTestData completedTest)
    {
        CompletedTest = completedTest;
        var layout = Layout.Load("CompletedTest");
        Content = layout.Root;
        layout.Find<TextLabel>("_nameText").Text = completedTest.Title;
        layout.Find<TextLabel>("_statusText").Text = Status;
        layout.Find<TextLabel>("_testCompletedAmount").Text = $"{completedTest.Percent}/100";
        var stars = layout.Find<RowPanel>("_stars");
        for (var i = 0; i < Stars; i++)
            stars.Widgets.Add(new PictureBox { Source = i < StarsForTest ? "star-full" : "star-empty", Width = 56 });
        layout.Find<PressButton>("TestCard").Click += (_, _) => Tapped?.Invoke(this);
    }

    /// <summary>The child wants to see how it went.</summary>
    public event Action<CompletedTestItem>? Tapped;

    public Widget Content { get; }
    public CompletedTestData CompletedTest { get; }
    public int StarsForTest => LessonLable.StarsForTest(CompletedTest.Percent);

    /// <summary>What the child may call itself.</summary>
    public string Status => TestTitles.Of(CompletedTest.Percent);
}
