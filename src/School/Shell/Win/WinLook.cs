using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Shell;

/// <summary>The pages of the end of a game as they are seen.</summary>
internal sealed class WinLook
{
    private const float JumpSeconds = 0.75f;
    private const float JumpHeight = 46;
    private const int SmallButton = 128;

    private readonly WidgetMotions _motions;
    private readonly SceneLife _life;
    private readonly Random _random;
    private readonly ConfettiNode[] _particles;
    private readonly PictureBox _ground;
    private readonly PictureBox _glow;
    private readonly PictureBox _mascot;
    private readonly Widget _buttons;
    private readonly TextLabel _textLineName;
    private readonly TextLabel _textLineScore;
    private readonly TextLabel _congratulationText;
    private readonly Stage _stage;
    private readonly int _floor;

    public WinLook(Layout layout, Stage stage, WidgetMotions motions, SceneLife life, Random random)
    {
        _stage = stage;
        _motions = motions;
        _life = life;
        _random = random;
        _ground = layout.Find<PictureBox>("_ground");
        _glow = layout.Find<PictureBox>("_glow");
        _mascot = layout.Find<PictureBox>("_mascot");
        _floor = _mascot.Top;
        Prize = layout.Find<Panel>("_prize");
        _buttons = layout.Find<RowPanel>("_buttons");
        _textLineName = layout.Find<TextLabel>("_textLineName");
        _textLineScore = layout.Find<TextLabel>("_textLineScore");
        _congratulationText = layout.Find<TextLabel>("_congratulationText");
        RestartButton = layout.Find<PressButton>("_restartButton");
        NextButton = layout.Find<PressButton>("_nextButton");
        CloseButton = layout.Find<PressButton>("_closeButton");
        _particles = [AddParticles(stage, 0, 0.36f), AddParticles(stage, 0.64f, 1)];
    }

    public PressButton RestartButton { get; }
    public PressButton NextButton { get; }
    public PressButton CloseButton { get; }

    /// <summary>The tickets won.</summary>
    public Widget Prize { get; }

    public void ShowWin(bool paid)
    {
        ShowPage(win: true, "Поздравляю!", paid);
        ShowButtons(restart: true, close: true);
    }

    /// <param name="percent">None for a test that gets no mark.</param>
    /// <param name="isOver">All its tasks are done: the child learns what it may call itself.</param>
    public void ShowScore(string test, int? percent, bool isOver, bool paid)
    {
        ShowPage(win: true, test, paid);
        _textLineName.Top = percent is null ? 92 : 36;
        _textLineName.FitOrCut(new(1320, 92), 64, 52, 44, 36); // beside the tickets
        _textLineScore.Text = percent is null ? "" : $"{percent} из 100";
        _congratulationText.Text = percent is null ? "" : TestTitles.Of(percent.Value);
        _congratulationText.Parent.Visible = isOver && percent is not null;
        ShowButtons(restart: isOver, close: isOver);
    }

    public void ShowLose(bool onlyNext)
    {
        ShowPage(win: false, "", paid: false);
        ShowButtons(!onlyNext, !onlyNext, playAgain: !onlyNext);
    }

    /// <summary>They come when they can be used, and grow faint once one of them was.</summary>
    public void ShowButtons(bool free) =>
        _life.Run(ended => free ? _motions.PopIn(_buttons, ended) : _motions.Fade(_buttons, 0.35f, 0.2f, ended));

    public void EndParty()
    {
        foreach (var particles in _particles)
            particles.Active = false;
    }

    private void ShowPage(bool win, string name, bool paid)
    {
        _ground.Source = win ? "win-rays" : "game-table";
        _mascot.Source = win ? "mascot-cheer" : "mascot-hello";
        _glow.Visible = win;
        Prize.Visible = paid;
        (_textLineName.Text, _textLineName.Size, _textLineName.Top) = (name, 128, 52);
        _textLineScore.Text = "";
        _congratulationText.Parent.Visible = false;
        _buttons.Visible = false; // balloons can be popped there
        _life.Run(ended => _motions.PopIn(_textLineName, ended));
        _life.Run(ended => win ? Jump(ended) : _motions.PopIn(_mascot, ended));
        if (!win)
            return;
        foreach (var particles in _particles)
            particles.Active = true;
        _stage.LayOut(); // confetti and balloons are about to spread over all of it
        foreach (var particles in _particles)
            particles.Start();
    }

    /// <param name="playAgain">The green button plays the game again; otherwise it goes on.</param>
    private void ShowButtons(bool restart, bool close, bool playAgain = false)
    {
        Dress(RestartButton, playAgain);
        Dress(NextButton, !playAgain);
        RestartButton.Visible = restart;
        CloseButton.Visible = close;

        static void Dress(PressButton button, bool isMain)
        {
            button.SetStyle(isMain ? "big-green" : "round-white");
            if (isMain)
                (button.Width, button.Height) = (424, 152);
            else
                button.Size = SmallButton;
        }
    }

    /// <summary>For joy, as long as the page is seen.</summary>
    private async Task Jump(CancellationToken ended)
    {
        try
        {
            await _motions.PopIn(_mascot, ended);
            while (_mascot.Source == "mascot-cheer" && _particles[0].Active)
            {
                if (!await _motions.Run(_mascot, JumpSeconds, Leap, ended))
                    return;
            }
        }
        finally
        {
            (_mascot.Top, _mascot.Scale) = (_floor, Vector2.One);
        }

        void Leap(float t)
        {
            // down on the knees, up, and down again
            var squeeze = t < 0.2f ? MathF.Sin(t / 0.2f * MathF.PI) : 0;
            var height = t < 0.2f ? 0 : MathF.Sin((t - 0.2f) / 0.8f * MathF.PI);
            _mascot.Scale = new Vector2(1 + 0.05f * squeeze, 1 - 0.07f * squeeze + 0.02f * height);
            _mascot.Top = _floor - (int)MathF.Round(JumpHeight * height - 14 * squeeze);
        }
    }

    private ConfettiNode AddParticles(Stage stage, float left, float right) =>
        stage.Root.Add(new ConfettiNode(_random) { Anchors = new(new(left, 0), new(right, 1)), Active = false });
}
