using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Makes the empty record of one kind of game. Each game registers its own.</summary>
public sealed record MiniGameMaker(GameType Type, Func<int, MiniGame> Make);

/// <summary>What a blank game of one kind is filled with.</summary>
public abstract class ConfigBase
{
    public virtual GameType Type => GameType.Game2;
    public abstract void SetParams(MiniGame game);
}

public sealed class MiniGameFactory(
    RecordServices records,
    IContentLoader content,
    MiniGameDataStorage kinds,
    IEnumerable<MiniGameMaker> makers,
    IEnumerable<ConfigBase> configs
) : ICoreFactory<IMiniGame>
{
    private readonly Dictionary<GameType, MiniGameMaker> _makers = makers.ToDictionary(m => m.Type);
    private readonly Dictionary<GameType, ConfigBase> _configs = configs
        .DistinctBy(c => c.Type)
        .ToDictionary(c => c.Type);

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
        var kind = (GameType)(-id);
        if (!_makers.TryGetValue(kind, out var maker))
            return new MiniGame(0);

        var game = maker.Make(id);
        // the other kinds come filled by their constructors
        if (kind is GameType.Game2 or GameType.Game3 or GameType.Game8 or GameType.Game15)
        {
            Logger.Log($"{game.GetType().Name} loading from config");
            _configs.GetValueOrDefault(kind)?.SetParams(game);
        }
        game.Title = kinds.GetMiniGameData(kind)?.Title ?? game.Title;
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
