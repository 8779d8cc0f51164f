using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>
/// The one way into a game: the curtain closes, the game is fetched, and its scene opens. What fails is said, and the
/// child is back where it was.
/// </summary>
public sealed class GameOpening(IFadeLogic fade, IPopUp popUp, RecordServices records, IStandaloneGame standalone)
{
    private Task<bool> _current = Task.FromResult(false);

    /// <summary>Whoever asks again before a game plays gets that one.</summary>
    /// <param name="fetch">The whole game, or none.</param>
    /// <param name="run">Makes the game current and runs it.</param>
    /// <returns>Whether it plays.</returns>
    public Task<bool> Open(Func<Task<MiniGame?>> fetch, Func<MiniGame, Task<bool>> run) =>
        _current.IsCompleted ? _current = OpenNext(fetch, run) : _current;

    /// <summary>A game outside its lesson: played once more, on its own, or as the content editor's preview.</summary>
    public Task<bool> OpenAlone(Func<Task<MiniGame?>> fetch, bool isAdmin = false) =>
        Open(
            fetch,
            async game =>
            {
                standalone.SetStandAloneGame(game);
                if (await game.Run(isStandalone: !isAdmin, isAdmin, isTest: false))
                    return true;
                standalone.SetStandAloneGame(null);
                return false;
            }
        );

    private async Task<bool> OpenNext(Func<Task<MiniGame?>> fetch, Func<MiniGame, Task<bool>> run)
    {
        using var curtain = await fade.FadeInAsync();
        try
        {
            if (await fetch() is { } game)
            {
                await records.Fill(game).PreparePictures();
                if (await run(game))
                    return true;
            }
        }
        catch (Exception e)
        {
            Logger.LogException(e);
        }
        popUp.ShowGameNotLoaded();
        return false;
    }
}
