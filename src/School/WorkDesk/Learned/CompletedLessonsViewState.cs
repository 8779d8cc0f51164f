using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>What the child has learned: films to see again, games to play again, tests to be proud of.</summary>
public sealed class CompletedLessonsViewState : WindowBase
{
    public CompletedLessonsViewState(
        SceneLife life,
        CompletedVideoViewState videos,
        CompletedGamesViewState games,
        CompletedTestsViewState tests,
        LearnedDoor door
    )
        : base(life, layout: "CompletedLessons")
    {
        LeaveOnAppPause = true;
        door.Tapped += ShowSelf;
        Leads("VideosButton", "Open_Video_Lessons", videos, videos.LoadVideosViewState);
        Leads("GamesButton", "Open_Tasks", games, games.LoadGamesViewState);
        Leads("TestsButton", "Open_Tests", tests, tests.LoadTestsViewState);
    }

    private void Leads(string button, string report, LearnedList list, Action load)
    {
        list.Choice = this;
        Find<PressButton>(button).Click += (_, _) =>
        {
            AmplitudeService.LogEvent(report);
            LeavePanel();
            load();
        };
    }
}
