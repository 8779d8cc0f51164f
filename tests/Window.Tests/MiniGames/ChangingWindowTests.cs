using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.MiniGames;

namespace Zorvishek.Window.Tests;

/// <summary>Every kind of game is played to its win by the pointer, while the window changes its size again and again.</summary>
public sealed class ChangingWindowTests
{
    private static readonly Point s_wide = new(1100, 520);
    private static readonly Point s_high = new(700, 900);
    private static readonly Point[] s_sizes = [new(1280, 800), s_wide, s_high];

    public static TheoryData<string> Kinds =>
        [.. GamesInstaller.Kinds.Select(kind => kind.SceneName).Where(scene => scene != "StandInGame")];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void WhatIsDoneStaysAndTheRestIsInReach(string scene) =>
        PlayedGame.Run(
            GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample(),
            (screen, play) =>
            {
                screen.Resize(play.Game is Balloons ? s_wide : s_high); // there is room that others do not have
                play.Game.Reset();
                play.Game.ResetUI();
                screen.Step(seconds: 1);
                foreach (var (index, _) in Play(screen, play).Index())
                {
                    if (index >= 2 * s_sizes.Length)
                        continue;
                    screen.Resize(s_sizes[index % s_sizes.Length]);
                    screen.Step(seconds: 1);
                    AssertInReach(screen, play);
                }
                if (play.Game.showReady)
                    screen.Click("CheckResultButton");
                screen.Until(() => play.Around.Progress.Stored.Count > 0);
                play.LetNarratorEnd();
                Assert.Equal([true], play.Ended);
                Assert.Equal(0, play.Game.AttemptsCount);
            }
        );

    /// <summary>Does all that there is to do, and gives way after each move.</summary>
    internal static IEnumerable<bool> Play(ScreenDriver screen, PlayedGame play)
    {
        return play.Game switch
        {
            Coloring game => Paint(screen, game),
            MiniGameMovingBase => Move(screen, play),
            BuildConstruct => Build(screen, play),
            DrawLine => Each(
                Things<DrawLineItem>(item => item.Name.StartsWith("Top")),
                item => screen.Drag(item.Name, $"Bottom {item.Data.ItemTwainID}")
            ),
            Karaoke => Each([1, 2, 3, 4], _ => screen.Step(seconds: 2)),
            ChooseRightItems game => Each(Things<ChooseRightItem>(item => game.CorrectIDs.Contains(item.ID)), play.Tap),
            Memory => Each(Things<Card>(_ => true).GroupBy(card => card.Picture), Turn),
            Balloons => Each(Things<BalloonView>(view => view.Balloon.right), Pop),
            _ => throw new NotSupportedException($"Nobody has told how to play {play.Game.GetType().Name}."),
        };

        List<T> Things<T>(Func<T, bool> isWanted)
            where T : Node => [.. play.Stage.Root.All<T>().Where(isWanted)];

        void Turn(IEnumerable<Card> pair)
        {
            foreach (var card in pair)
            {
                play.Tap(card);
                screen.Step(seconds: 1);
            }
        }

        void Pop(BalloonView balloon)
        {
            MoreGamesTests.Pop(screen, balloon);
            Assert.True(balloon.IsBlown);
        }
    }

    private static IEnumerable<bool> Each<T>(IEnumerable<T> things, Action<T> move)
    {
        foreach (var thing in things)
        {
            move(thing);
            yield return true;
        }
    }

    internal static void AssertInReach(ScreenDriver screen, PlayedGame play)
    {
        var field = screen.Get<GameFrame>().Field;
        var things = play
            .Stage.Root.All<Node>()
            .Where(node => node is Item or Element or Card or ChooseRightItem or DrawLineItem or SheetNode);
        Assert.All(
            things,
            thing =>
            {
                var (from, to) = (Corner(thing.Area.Left, thing.Area.Bottom), Corner(thing.Area.Right, thing.Area.Top));
                Assert.True(
                    from.X > field.Area.Left - 3
                        && from.Y > field.Area.Bottom - 3
                        && to.X < field.Area.Right + 3
                        && to.Y < field.Area.Top + 3,
                    $"{thing.Name} lies from {from} to {to} in a field of {field.Size}."
                );

                Vector2 Corner(float x, float y) => field.ToLocal(thing.ToWorld(new(x, y)));
            }
        );
        Assert.All(
            play.Stage.Root.All<BalloonView>(),
            balloon => Assert.InRange(balloon.Place.X, balloon.Size.X / 2 - 3, field.Size.X - balloon.Size.X / 2 + 3)
        );
    }

    private static IEnumerable<bool> Move(ScreenDriver screen, PlayedGame play)
    {
        yield return true; // while a row is still being shown
        screen.Step(seconds: play.Game is RestoreRow row ? row.ShowTime + 1 : 1);
        foreach (var item in play.Stage.Root.All<Item>().Where(item => item.BoxId > 0).ToList())
        {
            screen.Drag(item.Name, $"Box {item.BoxId}");
            yield return true;
            Assert.Equal(item.BoxId, item.inBoxObj?.BoxId);
        }
    }

    private static IEnumerable<bool> Build(ScreenDriver screen, PlayedGame play)
    {
        foreach (var part in play.Stage.Root.All<Element>().ToList())
        {
            var grip = MoreGamesTests.GripOf(part);
            var target = part.Parent!.ToWorld(part.Target) + grip - part.WorldPlace;
            screen.Drag(play.Stage.ToScreen(grip).ToPoint(), play.Stage.ToScreen(target).ToPoint());
            yield return true;
            Assert.Equal(part.Target, part.Place);
        }
    }

    /// <summary>Fills the largest fields with the bucket, or covers each dot of a letter.</summary>
    private static IEnumerable<bool> Paint(ScreenDriver screen, Coloring game)
    {
        var picture = game.CorrectImage!.Texture!.Pixels;
        var whole = new Rectangle(0, 0, picture.Width, picture.Height);
        var (mask, background) = (game.MaskColor.ToColor(), game.BackgroundColor.ToColor());
        var fields = new ColoringResultSearcher(picture, whole, mask, background, anyColor: false).Fields;
        var isLetter = game is DrawLetter;
        if (!isLetter)
            screen.Click("Fill");
        foreach (var field in fields.OrderByDescending(field => field.Points.Length).Take(isLetter ? 99 : 12))
        {
            if (!isLetter)
                screen.Click($"#{field.FieldColor.R:X2}{field.FieldColor.G:X2}{field.FieldColor.B:X2}");
            var (y, x) = Math.DivRem(field.Points[field.Points.Length / 2], picture.Width);
            var sheet = screen.FindNode<SheetNode>("Sheet");
            var place =
                (new Vector2(x, y) / new Vector2(picture.Width, picture.Height) - new Vector2(0.5f)) * sheet.Size;
            screen.Click(Vector2.Round(sheet.Stage!.ToScreen(sheet.ToWorld(place))).ToPoint());
            screen.Until(() => screen.Get<CanvasTexture>().GetColors()[x, y].A > 0);
            yield return true;
        }
    }
}
