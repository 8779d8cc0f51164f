using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>
/// Where the three buttons lead. The game's scene goes on the way, and this page with it, so nothing here waits for the
/// scene's life.
/// </summary>
public partial class CongratulationPopupLogic
{
    public void RestartHandler() => Go(Restart);

    public void NextHandler() => Go(Next);

    public void CloseHandler() => Go(Close);

    private async void Go(Func<Task> way)
    {
        try
        {
            await way();
        }
        catch (Exception e)
        {
            // the child must not be left before buttons that do nothing
            Logger.LogException(e);
            _view.FreeButtons();
        }
    }

    private async Task Restart()
    {
        ReportGame(_isWin ? "Repeat_Task_Win" : "Repeat_Task_Lose");
        if (!IsTest)
        {
            _services.Game.Reset();
            _services.Game.ResetUI();
            _view.ActivateContent(false);
            _balloons.ResetParameters();
            return;
        }

        var test = _services.CurrentLesson.Value!;
        using var curtain = await _services.Fade.FadeInAsync();
        LeaveGame();
        ForgetScore(test);
        var first = await test.TryLocalPreloadMiniGameFirstTest() ?? test.MiniGames[0];
        await Play(test, first);
    }

    private async Task Next()
    {
        if (PlayMode != GamePlayMode.Normal)
        {
            await Close();
            return;
        }

        ReportGame(_isWin || IsTest ? "Next_Task" : "Next_Task_After_Lose");
        if (_services.CurrentLesson.Value is not { } lesson)
        {
            LeaveGame();
            return;
        }

        var index = lesson.IndexOfGame(_services.Game.ID);
        if (index < lesson.MiniGames.Count - 1)
        {
            using var curtain = await _services.Fade.FadeInAsync();
            LeaveGame();
            await Play(lesson, lesson.MiniGames[index + 1]);
        }
        else
        {
            await GoToNextLesson(lesson);
        }
    }

    private async Task Close()
    {
        switch (PlayMode)
        {
            case GamePlayMode.Admin:
                _services.Game.AttemptsCount = 0;
                await Restart();
                return;
            case GamePlayMode.Standalone:
                LeaveGame();
                _services.Standalone.SetStandAloneGame(null);
                break;
            default:
                if (_isWin || !IsTest)
                    ReportGame(_isWin ? "Close_Task_Win" : "Close_Task_Lose");
                LeaveGame();
                _services.CurrentLesson.Value?.OpenLesson();
                break;
        }
    }

    private async Task Play(ILesson lesson, IMiniGame game)
    {
        while (_services.Game.IsLeaving) // it may be the very game that is played next
            await _services.Frames.NextFrame(CancellationToken.None);
        var plays = lesson.IsAdditional
            ? await lesson.SetCurrentAdditionalMiniGame(game.ID)
            : await lesson.SetCurrentMiniGame(game);
        if (!plays)
            lesson.OpenLesson(); // a message has said why; from its window the child can try again
    }

    private async Task GoToNextLesson(ILesson lesson)
    {
        var course = _services.CurrentCourse.Value;
        var next = course?.GetNextLesson();
        if (next is null && course is { IsMain: true, RabbitLesson: { IsCompleted: false } left })
            next = left; // the last lesson need not be the last one to be done
        LeaveGame();
        ForgetScore(lesson);

        if (course is null)
            return;
        if (next is null)
        {
            if (course.IsMain)
                _services.RoadEnd.Show();
        }
        else if (course.IsMain && !_services.Network.IsAvailable && !IsOnDevice(WeekOf(next, course)))
        {
            _services.PopUp.Show(
                new("Недоступно", "Уроки следующей недели не были загружены для просмотра без доступа к сети.")
            );
        }
        else
        {
            await course.OpenLesson(next);
        }
    }

    /// <summary>The game's scene goes, and this page with it.</summary>
    private void LeaveGame()
    {
        _balloons.RemoveAllBalloons();
        _services.Game.Exit();
    }

    private bool IsOnDevice(int week)
    {
        var child = _services.CurrentChild.Value?.ID;
        return _services.Offline?.GetChildrenInfos().Find(info => info.ChildID == child)?.OfflineWeeks.Contains(week)
            == true;
    }

    private static int WeekOf(ILesson lesson, ICourse course)
    {
        foreach (var (number, week) in course.Weeks)
        {
            if (week.Exists(other => other?.ID == lesson.ID))
                return number;
        }
        return course.CurrentWeekNum;
    }

    private static void ForgetScore(ILesson lesson) =>
        lesson.test_atTime_completedGames = lesson.test_completedGames = 0;

    private void ReportGame(string what) => AmplitudeService.LogEvent(what, ("game_ID", _services.Game.GameCodeID));
}
