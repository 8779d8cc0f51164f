using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class SortingEditorTests(EditorSchool school) : EditorVisit(school)
{
    [Fact]
    public void WhereStaffDropABoxThereChildrenFindIt() =>
        Visit(screen =>
        {
            SignIn(screen);
            var found = screen.Wait(
                screen
                    .Get<ApiService>()
                    .SearchGameDataByTags(
                        [],
                        [.. MiniGame.MetaTags, "Game7"],
                        true,
                        false,
                        TestContext.Current.CancellationToken
                    )
            );
            var game = Stored(screen, found![0].Id);
            screen.Get<GameTypesGridView>().GetEditorView(GameType.Game7)!.Open(game);
            screen.Until(() => screen.Run.Scenes.All[0].Get<GamePreview>().Bridge is not null);
            screen.Step(seconds: 0.5);

            screen.Click("EditGameButton");
            Vector2 before = game.Boxes[1].Place;
            var box = ScreenDriver.PlaceOf(screen.FindNode<Box>("Box 1"));
            screen.Drag(box, box + new Point(40, -30));
            Vector2 after = game.Boxes[1].Place;
            Assert.True(after.X > before.X + 20 && after.Y > before.Y + 15, $"{before} {after}");
            var row = screen.Find<Widget>("_boxes").GetChildren().OfType<BoxItemView>().ElementAt(1);
            var fields = row.GetChildren(recursive: true).OfType<Vector2FieldView>().Single();
            Assert.Equal($"{MathF.Round(after.X)}", fields.XInput.Text);

            screen.Click("SaveButton");
            screen.Until(() => !screen.Shows(nameof(SavingVeil)));
            var stored = Stored(screen, game.ID);
            stored.BoxesFromStore();
            Assert.Equal(after, (Vector2)stored.Boxes[1].Place);
            Assert.Equal(game.Boxes.Select(b => b.Items.Count), stored.Boxes.Select(b => b.Items.Count));
        });

    private static MovingObjects Stored(ScreenDriver screen, int id) =>
        (MovingObjects)screen.Wait(screen.Run.Scenes.All[0].Get<ApiGameRepository>().GetGame(id))!;
}
