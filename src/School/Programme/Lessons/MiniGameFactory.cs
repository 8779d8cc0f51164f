using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

public sealed class MiniGameFactory(RecordServices records, IContentLoader content, MiniGameDataStorage kinds)
    : ICoreFactory<IMiniGame>
{
    /// <param name="id">-N makes a blank game of the kind N.</param>
    public IMiniGame? Create(int id, Action<IMiniGame?>? onLoaded = null)
    {
        if (id > 0)
        {
            Load(id, onLoaded).Unawaited();
            return null;
        }

        var blank = records.Fill(CreateDefaultMiniGame(id));
        onLoaded?.Invoke(blank);
        return blank;
    }

    public MiniGame CreateDefaultMiniGame(int id)
    {
        if (id == 0 || kinds.GetMiniGameData((GameType)(-id)) is not { } kind)
            return new MiniGame(0);

        var game = kind.Make(id);
        if (kind.Config is { } config)
        {
            Logger.Log($"{game.GetType().Name} loading from config");
            config.SetParams(game);
        }
        game.Title = kind.Title;
        return game;
    }

    private async Task Load(int id, Action<IMiniGame?>? onLoaded)
    {
        MiniGame? game = null;
        try
        {
            game = records.Fill(await content.Load(id) as MiniGame ?? CreateDefaultMiniGame(0));
        }
        finally
        {
            onLoaded?.Invoke(game);
        }
    }
}
