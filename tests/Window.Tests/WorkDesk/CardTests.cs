/*
 * Checks two kinds of card from the desk: one that opens a game and one that stands for a subject.
 * The game is played on a desk with a child and a server behind it, so its effects on both can be
 * checked. The subject cards need only a running screen.
 */
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

public sealed class CardTests
{
    [Fact]
    public Task AGameIsPlayedAloneAsOftenAsTheChildLikes() =>
        PlayedDesk.Play(
            (screen, desk) =>
            {
                var scene = screen.Run.Scenes.All[0];
                var lesson = desk.Child.CurrentCourse!.Weeks[1][0]!;
                var card = scene.Get<GameLessonItem>();
                var list = new RowPanel();
                list.Widgets.Add(card.Content);
                scene.Layer.Widgets.Add(list);
                // Games and previews are matched by index, so both must use the same one.
                card.Load(lesson.MiniGames[2].ID, lesson.MiniGamesPreviews[2]);
                desk.Pass(() => screen.Shows("GameCard"));

                // The second round shows that the card can be used again after the game has
                // closed.
                for (var time = 0; time < 2; time++)
                {
                    screen.Click("GameCard");
                    // The game opens as a second scene beside the desk's.
                    desk.Pass(() => screen.Run.Scenes.All.Count == 2);
                    screen.Step(seconds: 1.5);
                    screen.Click("RightAnswer");
                    desk.Pass(() => screen.Shows("_nextButton"));
                    screen.Step(seconds: 0.5);
                    screen.Click("_nextButton");
                    desk.Pass(() => screen.Shows("GameCard"));
                }

                // Played outside a lesson, a game leaves no current game behind, earns no tickets
                // and reports nothing to the server.
                Assert.Null(screen.Run.Get<ICurrentCoreGetter<IMiniGame>>().Value);
                Assert.Equal(0, desk.Child.Tickets);
                Assert.Empty(desk.Server.RequestLog.Of((int)ApiMethodType.COMPLETED_GAME_STORE));
            }
        );

    [Fact]
    public void OneSubjectIsChosen() =>
        ScreenTest.Run(
            new TryOutCards(),
            _ =>
            {
                List<CategoryItem> row = [];
                var chosen = new List<LessonType>();
                var config = new CategoriesSoConfig();
                // The constructor adds the item to row, the list through which the items know one
                // another.
                foreach (var type in (LessonType[])[LessonType.Math, LessonType.Story])
                    new CategoryItem(config.Get(type), row).OnSelect = chosen.Add;

                row[0].Select();
                row[1].Select();

                Assert.Equal([LessonType.Math, LessonType.Story], chosen);
                // Selecting the second item also takes the mark from the first.
                Assert.Equal([false, true], row.Select(item => item.IsCurrent));
            }
        );

    private sealed class TryOutCards : Autofac.Module;
}
