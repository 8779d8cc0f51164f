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
    /// <summary>None when the server has no such game.</summary>
    /// <exception cref="IOException">Something of it can't be had, and would be lost with the next save.</exception>
    public async Task<MiniGame?> GetGame(int id) =>
        await content.GetWhole<MiniGame>(id) is { } game ? services.Fill(game) : null;

    public async Task<int> Create(MiniGame game)
    {
        if (string.IsNullOrWhiteSpace(game.Name))
            Logger.LogWarning($"<color=red>Request name is not defined for game {game.ID}</color>");
        await registered.Create(game, MetaTags(game), server => server.GameCreate(game));
        Logger.Log($"CREATED GAME ID = {game.ID}");
        return game.ID;
    }

    public Task Update(MiniGame game) => registered.Update(game, MetaTags(game), server => server.GameUpdate(game));

    /// <summary>Takes the game off the list; its record stays.</summary>
    public async Task DeleteGame(int id) => (await api.GameDelete(id)).ThrowIfRefused();

    private static string[] MetaTags(MiniGame game) => [.. MiniGame.MetaTags, $"{game.GameType}"];
}
