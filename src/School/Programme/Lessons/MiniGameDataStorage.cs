using System.Text.Json;
using System.Text.Json.Serialization;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>The kinds of games: what each is called, which scene plays it and which picture stands for it.</summary>
public sealed class MiniGameDataStorage(IReadOnlyList<MiniGameData> games)
{
    private static readonly JsonSerializerOptions Json = new()
    {
        PropertyNameCaseInsensitive = true,
        Converters = { new JsonStringEnumConverter() },
    };

    public IReadOnlyList<MiniGameData> games { get; } = games;

    /// <summary>The game that the content editor copied and keeps for pasting.</summary>
    public IMiniGame? SavedGame { get; set; }

    public static MiniGameDataStorage Read(string path) => new(JsonFile.Require<List<MiniGameData>>(path, Json));

    public MiniGameData? GetMiniGameData(GameType gameType) => games.FirstOrDefault(g => g.MiniGameType == gameType);
}

/// <param name="PreviewTexture">The name of a picture among the assets.</param>
public sealed record MiniGameData(GameType MiniGameType, string Title, string SceneName, string? PreviewTexture);
