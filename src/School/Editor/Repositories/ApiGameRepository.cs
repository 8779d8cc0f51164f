using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Games on the server. What it refuses ends in a <see cref="RequestException"/>.</summary>
public sealed class ApiGameRepository(
    ContentDataRepository content,
    RegisteredRecords registered,
    RecordServices services,
    ApiService api
)
{
    /// <summary>The games that staff have seen, as the server has them.</summary>
    private readonly Dictionary<int, GameDataRequestData> _stored = [];

    /// <summary>None when the server has no such game.</summary>
    /// <exception cref="IOException">Something of it can't be had, and would be lost with the next save.</exception>
    public async Task<MiniGame?> GetGame(int id)
    {
        if (await content.GetWhole<MiniGame>(id) is not { } game)
            return null;
        _stored[id] = await registered.Write(game, MetaTags(game));
        return services.Fill(game);
    }

    public async Task<int> Create(MiniGame game)
    {
        if (string.IsNullOrWhiteSpace(game.Name))
            Logger.LogWarning($"<color=red>Request name is not defined for game {game.ID}</color>");
        await registered.Create(game, MetaTags(game), server => server.GameCreate(game));
        _stored[game.ID] = await registered.Write(game, MetaTags(game));
        Logger.Log($"CREATED GAME ID = {game.ID}");
        return game.ID;
    }

    public async Task Update(MiniGame game)
    {
        var record = await registered.Write(game, MetaTags(game));
        await registered.Update(record, server => server.GameUpdate(game), _stored.GetValueOrDefault(game.ID));
        _stored[game.ID] = record;
    }

    /// <summary>Takes the game off the list; its record stays.</summary>
    public async Task DeleteGame(int id) => (await api.GameDelete(id)).ThrowIfRefused();

    private static string[] MetaTags(MiniGame game) => [.. MiniGame.MetaTags, $"{game.GameType}"];
}
