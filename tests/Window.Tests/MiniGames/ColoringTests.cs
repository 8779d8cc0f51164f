using Autofac;
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Window;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.MiniGames;

namespace Zorvishek.Window.Tests;

public class ColoringTests
{
    private static readonly Color s_red = new(242, 92, 105);
    private static readonly Color s_green = new(46, 160, 79);

    [Fact]
    public void AChildFillsTheFieldsAndWins() =>
        PlayedGame.Run(
            Picture(),
            (screen, play) =>
            {
                screen.Click("Fill");
                Tap(screen, new(50, 150)); // the first colour is chosen already
                screen.Click("#2EA04F");
                Tap(screen, new(300, 20));
                Tap(screen, new(300, 150)); // belongs to no field
                Assert.Equal((s_red, s_green, 0), (At(screen, 99, 199), At(screen, 399, 99), At(screen, 300, 150).A));

                screen.Click("CheckResultButton");
                screen.Until(() => play.Around.Progress.Stored.Count > 0);
                Assert.Equal(["win 0"], play.Around.Progress.Stored);
            }
        );

    [Theory]
    [InlineData(false)] // the second field is painted in a wrong colour
    [InlineData(true)]
    public void WhenAllIsPaintedTheCheckButtonCalls(bool anyColour)
    {
        var game = Picture();
        game.AnyColorDrawMode = anyColour;
        PlayedGame.Run(
            game,
            (screen, _) =>
            {
                screen.Click("Fill");
                Tap(screen, new(50, 150));
                screen.Step(seconds: 3);
                Assert.False(screen.Shows("_checkGlow"));
                Tap(screen, new(300, 20));
                screen.Until(() => screen.Shows("_checkGlow"));
            }
        );
    }

    [Fact]
    public void AfterAWrongAnswerColourAndToolStay() =>
        PlayedGame.Run(
            Picture(),
            (screen, play) =>
            {
                screen.Click("Fill");
                screen.Click("#2EA04F");
                Tap(screen, new(50, 150));
                screen.Click("CheckResultButton");
                screen.Until(() => play.Game.AttemptsCount == 1);
                play.LetNarratorEnd();
                Tap(screen, new(300, 20));
                Assert.Equal(s_green, At(screen, 399, 99));
            }
        );

    [Fact]
    public void ARefusedDrawingIsNotRefusedAgainWhileNothingIsPainted() =>
        PlayedGame.Run(
            Picture(),
            (screen, play) =>
            {
                screen.Click("Pencil");
                screen.Click("CheckResultButton"); // who chooses a tool has painted nothing yet
                Assert.False(play.Game.IsJudging);
                Tap(screen, new(50, 150));
                for (var tap = 0; tap < 4; tap++)
                {
                    screen.Click("#2EA04F");
                    screen.Click("CheckResultButton");
                    screen.Until(() => play.Game.AttemptsCount == 1);
                    play.LetNarratorEnd();
                }
                Assert.Equal((1, 0), (play.Game.AttemptsCount, play.Ended.Count));
                Tap(screen, new(300, 20));
                screen.Click("CheckResultButton");
                screen.Until(() => play.Game.AttemptsCount == 2);
            }
        );

    [Fact]
    public void ALineMayBeginBesideTheSheet() =>
        PlayedGame.Run(
            Picture(),
            (screen, play) =>
            {
                screen.Drag(OnScreen(screen, new(-15, 100)), OnScreen(screen, new(50, 100)));
                Assert.Equal(s_red, At(screen, 0, 100));
                screen.Click("CheckResultButton");
                Assert.True(play.Game.IsJudging);
                screen.Click("Pencil"); // though the sheet reaches nearly to the tools
                screen.Click(OnScreen(screen, new(50, 180)));
                Assert.Equal((s_red, 0), (At(screen, 50, 180), At(screen, 50, 160).A));
            }
        );

    [Fact]
    public void AHandThatOnlyRestsOnTheSheetPaintsNothing() =>
        PlayedGame.Run(
            Picture(),
            (screen, _) =>
            {
                screen.Press(OnScreen(screen, new(50, 150)));
                screen.BreakOff();
                Assert.Equal(0, At(screen, 50, 150).A);
            }
        );

    [Fact]
    public void WhoChoosesAColourPutsTheRubberAway() =>
        PlayedGame.Run(
            Picture(),
            (screen, _) =>
            {
                screen.Click("Fill");
                Tap(screen, new(50, 150));
                screen.Click("Eraser");
                Tap(screen, new(50, 150));
                Assert.Equal(0, At(screen, 50, 150).A);
                screen.Click("#2EA04F");
                Tap(screen, new(300, 20));
                Assert.Equal(s_green, At(screen, 399, 99)); // by the bucket again
            }
        );

    [Fact]
    public void WhatIsPaintedWhileTheNarratorComfortsStays() =>
        PlayedGame.Run(
            new DrawLetterConfig().GetMiniGame(new DrawLetter(-2)),
            (screen, play) =>
            {
                screen.Get<CanvasTexture>().GetSize(out var width, out var height);
                var size = new Vector2(width, height);
                for (var share = 0.05f; share < 1; share += 0.1f)
                    screen.Drag(Place(0.05f, share), Place(0.95f, share));
                play.Game.CheckGameOver();
                screen.Until(() => play.Game.AttemptsCount == 1);

                // over the scribble, where nobody can see it yet
                screen.Press(Place(0.2f, 0.55f));
                screen.Move(Place(0.5f, 0.55f));
                play.LetNarratorEnd();
                screen.Move(Place(0.8f, 0.55f)); // the finger has never left the sheet
                screen.Release();
                var colors = screen.Get<CanvasTexture>().GetColors();
                Assert.All(
                    [0.1f, 0.3f, 0.7f, 0.9f],
                    x =>
                        Assert.Equal(
                            (x, x is > 0.2f and < 0.8f),
                            (x, colors[(int)(x * width), (int)(0.55f * height)].A > 0)
                        )
                );
                Assert.Equal(0, colors[width / 2, (int)(0.25f * height)].A);

                Point Place(float x, float y) => OnScreen(screen, size * new Vector2(x, y), size);
            }
        );

    [Theory]
    [InlineData(1)]
    [InlineData(2)] // back to where it began
    public void ALineFollowsTheFingerHoweverQuicklyItMoves(int halves) =>
        PlayedGame.Run(
            Picture(canDrawOnBackground: true),
            (screen, play) =>
            {
                // around the middle, in one frame
                var way = Enumerable
                    .Range(0, 8 * halves + 1)
                    .Select(i => i * MathF.PI / 8)
                    .Select(turn => new Vector2(250 - 80 * MathF.Cos(turn), 100 + 80 * MathF.Sin(turn)))
                    .Select(place => OnScreen(screen, place));
                screen.Click("Pencil");
                screen.Press(OnScreen(screen, new(170, 100)));
                screen.Sweep([.. way]);
                screen.Release();

                var colors = screen.Get<CanvasTexture>().GetColors();
                for (var turn = 0f; turn < halves * MathF.PI; turn += 0.02f)
                {
                    var place = new Vector2(250 - 80 * MathF.Cos(turn), 100 + 80 * MathF.Sin(turn));
                    Assert.Equal((turn, s_red), (turn, colors[(int)place.X, (int)place.Y]));
                }
                Assert.Equal(0, colors[250, 100].A); // the straight way from its beginning to its end
            }
        );

    [Fact]
    public void WhoLeavesWhileTheDrawingIsJudgedFindsANewSheet() =>
        PlayedGame.Run(
            Picture(),
            (screen, play) =>
            {
                var window = screen.Run.Get<ProgramWindow>();
                for (var i = 0; i < 3; i++)
                {
                    screen.Click(OnScreen(screen, new(50, 150)));
                    Assert.Equal(s_red, At(screen, 50, 150));
                    play.Game.CheckGameOver();
                    play.Game.Exit();
                    screen.Until(() => !play.Game.IsLeaving);
                    Assert.Equal(60, window.TargetFrameRate);

                    play.Open();
                    Assert.Equal(0, At(screen, 50, 150).A);
                }
                Assert.Equal((0, 0), (play.Game.AttemptsCount, play.Around.Progress.Stored.Count));
            }
        );

    [Theory]
    [InlineData("Coloring")]
    [InlineData("DrawLetter")]
    [InlineData("PaintLetter")]
    [InlineData("SamplesInWords")]
    public void StaffDrawInTheEditorsPreview(string scene)
    {
        var editor = new GameFrameTests.Editor();
        PlayedGame.Run(
            GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample(),
            (screen, play) =>
            {
                var bridge = Assert.Single(editor.Games);
                bridge.ResizeToAdmin(new(0.4f, 0, 1 / 2f, 1));
                bridge.RefreshUI();
                screen.Step(seconds: 1);
                var canvas = screen.Get<CanvasTexture>();
                canvas.GetSize(out var width, out var height);
                var size = new Vector2(width, height);

                screen.Click(OnScreen(screen, size * new Vector2(0.5f, 0.35f), size));
                var painted = canvas.GetColors();
                Assert.NotEqual(0, painted[width / 2, (int)(height * 0.35f)].A);
                Assert.Equal(0, painted[width / 2, (int)(height * 0.9f)].A);

                play.Game.CheckGameOver();
                screen.Until(() => play.Game.AttemptsCount > 0);
            },
            services => services.RegisterInstance(editor).As<IAdminToGameSceneManager>(),
            isAdmin: true
        );
    }

    /// <summary>400 x 200 pixels: on the left a red field, right of the outline a green one half as high.</summary>
    private static Coloring Picture(bool canDrawOnBackground = false)
    {
        var (correct, outlines) = (new Pixels(400, 200), new Pixels(400, 200));
        for (var y = 0; y < 200; y++)
        for (var x = 0; x < 400; x++)
        {
            correct[x, y] =
                x < 100 ? s_red
                : x < 104 ? ColoringConfig.OutlineColor
                : y < 100 ? s_green
                : default;
            outlines[x, y] = !canDrawOnBackground && x is >= 100 and < 104 ? ColoringConfig.OutlineColor : default;
        }
        var game = new ColoringConfig().GetMiniGame(new Coloring(-8));
        game.CanDrawOnBackgroung = canDrawOnBackground;
        game.CorrectImage = new() { Texture = new Picture(correct) };
        game.MaskImage = new() { Texture = new Picture(outlines) };
        game.Colors = [new() { ColorHex = "#F25C69FF" }, new() { ColorHex = "#2EA04FFF" }];
        return game;
    }

    private static Color At(ScreenDriver screen, int x, int y) => screen.Get<CanvasTexture>().GetColors()[x, y];

    /// <summary>The bucket works on when the finger has left.</summary>
    private static void Tap(ScreenDriver screen, Vector2 pixel)
    {
        screen.Click(OnScreen(screen, pixel));
        screen.Until(() => screen.Get<DrawController>().Settle().IsCompleted);
    }

    /// <summary>Where a pixel of the picture is seen in the window.</summary>
    private static Point OnScreen(ScreenDriver screen, Vector2 pixel, Vector2? picture = null)
    {
        var sheet = screen.FindNode<SheetNode>("Sheet");
        var place = (pixel / (picture ?? new(400, 200)) - new Vector2(0.5f)) * sheet.Size;
        return Vector2.Round(sheet.Stage!.ToScreen(sheet.ToWorld(place))).ToPoint();
    }
}
