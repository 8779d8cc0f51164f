using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>How one test went.</summary>
public sealed class CompletedTestPopup : WindowBase
{
    public CompletedTestPopup(SceneLife life)
        : base(life, layout: "CompletedTestPopup") =>
        Find<PressButton>("ConfirmButton").Click += (_, _) => LeavePanel();

    public void Show(CompletedTestData test)
    {
        var tasks = test.CompletedGames.Count;
        Find<TextLabel>("Title").Text = test.Title;
        Find<TextLabel>("ComplitedText").Text = $"{tasks}";
        Find<TextLabel>("ComplitedTrueText").Text = $"{test.NumOfCorrect}";
        Find<TextLabel>("ComplitedFalseText").Text = $"{tasks - test.NumOfCorrect}";
        Find<TextLabel>("RangText").Text = TestTitles.Of(test.Percent);
        ShowSelf();
    }
}
