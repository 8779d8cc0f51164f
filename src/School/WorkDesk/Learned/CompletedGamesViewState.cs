using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.WorkDesk;

/// <summary>The games that the child has played, the last one first.</summary>
public sealed class CompletedGamesViewState : LearnedList
{
    private const int MostGames = 1550;

    private readonly ProgressManagerService _progressManager;
    private readonly CardRows<GameLessonItem, CompletedGameData> _cards;

    public CompletedGamesViewState(
        SceneLife life,
        ILoadWheel wheel,
        TimeProvider time,
        ProgressManagerService progressManager,
        Func<GameLessonItem> createCard
    )
        : base(life, wheel, time, "Игры", "learned/games", "Здесь будут игры, в которые ты сыграешь.")
    {
        _progressManager = progressManager;
        _cards = new(Items, inRow: 4, spacing: 24, MakeCard, card => card.Content)
        {
            Fill = (card, game) => card.Load(game.ID, game.PreviewID),
            Clear = card => card.Clear(),
        };
        Items.RowHeight = 324;

        GameLessonItem MakeCard()
        {
            var card = createCard();
            card.Played += MoveToFront;
            return card;
        }
    }

    public void LoadGamesViewState()
    {
        ShowSelf();
        AmplitudeService.LogEvent("View_Screen_Tasks");
        List(_progressManager.DownloadGamesProgressData, LoadGames);
    }

    public void LoadGames()
    {
        var (games, order) = _progressManager.GetCompletedGames();
        Logger.Log($"LoadingGames {games.Count} and order for {order.Count}");
        Logger.Log($"Games : {string.Join(" | ", order)}");
        var known = games.DistinctBy(game => game.ID).ToDictionary(game => game.ID);
        ShowText(isEmpty: order.Count == 0);
        _cards.Show([.. order.Take(MostGames).Where(known.ContainsKey).Select(id => known[id])]);
    }

    protected override void ContentDeactivated()
    {
        base.ContentDeactivated();
        _cards.Free();
    }

    /// <summary>Unseen, while the game plays over the list.</summary>
    private void MoveToFront(int gameId)
    {
        _progressManager.UpdateGamePosition(gameId);
        LoadGames();
    }
}
