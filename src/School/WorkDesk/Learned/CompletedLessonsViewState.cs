using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>What the child has learned: films to see again, games to play again, tests to be proud of.</summary>
public sealed class CompletedLessonsViewState : WindowBase
{
    private readonly ApiService _api;
    private readonly IPopUp _popUp;

    public CompletedLessonsViewState(
        SceneLife life,
        ApiService api,
        IPopUp popUp,
        CompletedVideoViewState videos,
        CompletedGamesViewState games,
        CompletedTestsViewState tests,
        LearnedDoor door
    )
        : base(life, layout: "CompletedLessons")
    {
        _api = api;
        _popUp = popUp;
        LeaveOnAppPause = true;
        door.Tapped += () => WithNetwork(ShowSelf);
        Leads("VideosButton", "Open_Video_Lessons", videos, videos.LoadVideosViewState);
        Leads("GamesButton", "Open_Tasks", games, games.LoadGamesViewState);
        Leads("TestsButton", "Open_Tests", tests, tests.LoadTestsViewState);
    }

    private void Leads(string button, string report, LearnedList list, Action load)
    {
        list.Choice = this;
        Find<PressButton>(button).Click += (_, _) =>
            WithNetwork(() =>
            {
                AmplitudeService.LogEvent(report);
                LeavePanel();
                load();
            });
    }

    /// <summary>Films and games come from the school; without it their cards would be blank.</summary>
    private void WithNetwork(Action open)
    {
        if (_api.IsNetworkAvailable)
            open();
        else
            _popUp.ShowNoNetwork();
    }
}
