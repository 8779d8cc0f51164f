using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class GameSavesTests(EditorSchool school) : EditorVisit(school)
{
    [Fact]
    public void TwoQuickSavesMakeOneGame() =>
        Visit(screen =>
        {
            SignIn(screen);
            var editor = screen.Get<IMiniGameEditor>();
            var saved = new List<int>();
            var freed = 0;
            editor.Saved += game => saved.Add(game.ID);
            editor.Freed += () => freed++;
            var game = editor.Create(GameType.Game4);
            game.Name = "Пары";

            Server.RequestLog.Clear();
            var both = Task.WhenAll(editor.Save(game), editor.Save(game));
            Assert.False(editor.IsFree);
            screen.Until(() => both.IsCompleted);

            Assert.True(both.IsCompletedSuccessfully);
            Assert.Equal([game.ID, game.ID], saved);
            Assert.Equal((1, true), (freed, editor.IsFree));
            Assert.Single(Server.RequestLog.Of((int)ApiMethodType.GAME_DATA_STORE));
        });

    [Fact]
    public void ANewNumberTouchesNothingElse() =>
        Visit(screen =>
        {
            SignIn(screen);
            var editor = screen.Get<IMiniGameEditor>();
            var game = SaveNew(screen, "Найди пары");
            game.Description = "Выброшено";
            var saved = 0;
            editor.Saved += _ => saved++;

            screen.Wait(editor.Renumber(game.ID, "0.1.5.12.3"));
            var stored = screen.Wait(screen.Get<ApiGameRepository>().GetGame(game.ID));
            Assert.Equal(("Найди пары", "0.1.5.12.3", 0), (stored?.Description, stored?.GameCodeID, saved));
        });

    [Theory]
    [InlineData(ApiMethodType.GAME_DATA_UPDATE)]
    [InlineData(ApiMethodType.GAMES_UPDATE)]
    public void ChildrenMeetNothingOfARefusedSave(ApiMethodType refused) =>
        Visit(screen =>
        {
            SignIn(screen);
            var editor = screen.Get<IMiniGameEditor>();
            var game = SaveNew(screen, "Найди пары");
            game.Description = "Отказано";
            Server.Faults.Add(
                new()
                {
                    Key = (int)refused,
                    Status = 500,
                    Times = 2, // the client asks twice
                }
            );
            var saving = editor.Save(game);
            screen.Until(() => saving.IsCompleted);
            Assert.IsType<RequestException>(saving.Exception?.InnerException);
            var stored = screen.Wait(screen.Get<ApiGameRepository>().GetGame(game.ID));
            Assert.Equal("Найди пары", stored?.Description);
        });

    [Fact]
    public void WhoWaitsNoLongerMaySaveAgain() =>
        Visit(screen =>
        {
            SignIn(screen);
            var editor = screen.Get<IMiniGameEditor>();
            var game = editor.Create(GameType.Game4);
            Server.Faults.Add(
                new()
                {
                    Key = (int)ApiMethodType.GAME_DATA_STORE,
                    Delay = TimeSpan.FromSeconds(1),
                    Times = 1,
                }
            );
            var given = editor.Save(game);
            editor.ForceReject();
            Assert.True(editor.IsFree);
            Assert.IsType<SaveRejectedException>(given.Exception?.InnerException);

            game.Title = "Второе название";
            var again = editor.Save(game); // must not arrive before the first one
            screen.Until(() => again.IsCompleted);
            Assert.Equal("Второе название", Server.RequestLog.Of((int)ApiMethodType.GAMES_UPDATE)[^1].Fields["title"]);
        });

    private static MiniGame SaveNew(ScreenDriver screen, string description)
    {
        var editor = screen.Get<IMiniGameEditor>();
        var game = editor.Create(GameType.Game4);
        game.Description = description;
        screen.Wait(editor.Save(game));
        return game;
    }
}
