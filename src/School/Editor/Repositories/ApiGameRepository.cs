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
    public async Task<MiniGame?> GetGame(int id)
    {
        if (await content.GetWhole<MiniGame>(id) is not { } game)
            return null;
        game.KnownHashes.Add(await HashOf(game)); // others may have written the same in another order
        return services.Fill(game);
    }

    /// <summary>
    /// Whoever takes a game out of a lesson gives those behind it new numbers. That is no change over which a colleague's work
    /// on one of them may be refused.
    /// </summary>
    /// <returns>Whether the server's game has got another number since it was read here, and nothing else.</returns>
    public async Task<bool> TakeOverNumber(MiniGame game)
    {
        if (await GetGame(game.ID) is not { } now || game.KnownHashes.IsSupersetOf(now.KnownHashes))
            return false;
        var number = now.GameCodeID;
        now.GameCodeID = game.GameCodeID;
        if (!game.KnownHashes.Contains(await HashOf(now)))
            return false;
        game.KnownHashes.UnionWith(now.KnownHashes);
        game.GameCodeID = number;
        return true;
    }

    public async Task<int> Create(MiniGame game)
    {
        if (string.IsNullOrWhiteSpace(game.Name))
            Logger.LogWarning($"<color=red>Request name is not defined for game {game.ID}</color>");
        await registered.Create(game, MetaTags(game), server => server.GameCreate(game));
        Logger.Log($"CREATED GAME ID = {game.ID}");
        return game.ID;
    }

    /// <param name="whole">The save that the game is a part of. Without it, it is stored by itself.</param>
    /// <param name="lessonId">The lesson that must still have it.</param>
    public async Task Update(MiniGame game, JointSave? whole = null, int? lessonId = null)
    {
        var record = await registered.Write(game, MetaTags(game));
        game.KnownHashes.Add(record.Hashsum); // also if the answer gets lost
        var save = whole ?? new();
        (await api.GameDataUpdate(record, save)).ThrowIfRefused();
        (await api.GameUpdate(game, save, isLast: whole is null, lessonId)).ThrowIfRefused();
    }

    /// <summary>Takes the game off the list; its record stays.</summary>
    public async Task DeleteGame(int id) => (await api.GameDelete(id)).ThrowIfRefused();

    private async Task<string> HashOf(MiniGame game) => (await registered.Write(game, MetaTags(game))).Hashsum;

    private static string[] MetaTags(MiniGame game) => [.. MiniGame.MetaTags, $"{game.GameType}"];
}
