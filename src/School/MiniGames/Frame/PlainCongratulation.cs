using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>Says how a game ended and lets the child play again or leave.</summary>
public sealed class PlainCongratulation : ICongratulation, IHasContent
{
    private readonly ICurrentCoreGetter<ILesson> _lesson;
    private readonly IStandaloneGame _standalone;
    private readonly IMiniGame _game;
    private readonly SceneLife _life;
    private readonly Clock _clock;
    private readonly PictureBox _mascot;
    private GamePlayMode _playMode;

    public PlainCongratulation(
        Programme.MiniGame game,
        ICurrentCoreGetter<ILesson> lesson,
        IStandaloneGame standalone,
        SceneLife life,
        Clock clock
    )
    {
        (_game, _lesson, _standalone, _life, _clock) = (game, lesson, standalone, life, clock);
        var layout = Layout.Load("PlainCongratulation");
        Content = layout.Root;
        _mascot = layout.Find<PictureBox>("_mascot");
        layout.Find<PressButton>("RestartButton").Click += (_, _) => Restart();
        layout.Find<PressButton>("CloseButton").Click += (_, _) => Close();
    }

    public Widget Content { get; }

    public void SetPlayMode(GamePlayMode mode) => _playMode = mode;

    public void SetGameCompleted(bool completedBefore) { }

    public void SetOverallTickets(int tickets) { }

    public void Show(bool gameWin, int waitTime) =>
        _life.Run(async sceneEnded =>
        {
            await Task.Delay(TimeSpan.FromSeconds(waitTime), _clock, sceneEnded);
            _mascot.Source = gameWin ? "mascot-cheer" : "mascot-hello";
            Content.Visible = true;
        });

    private void Restart()
    {
        Content.Visible = false;
        _game.Reset();
        _game.ResetUI();
    }

    private void Close()
    {
        if (_playMode == GamePlayMode.Admin)
        {
            Restart();
            return;
        }

        _game.Exit();
        if (_playMode == GamePlayMode.Standalone)
            _standalone.SetStandAloneGame(null);
        else
            _lesson.Value?.OpenLesson();
    }
}
