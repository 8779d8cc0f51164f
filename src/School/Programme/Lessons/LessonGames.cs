using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Brings the games of one lesson into memory and lets them go again.</summary>
internal sealed class LessonGames(Lesson lesson)
{
    private LessonServices _services = null!;

    /// <summary>A test frees its games one by one; this holds back the next general clearing.</summary>
    private bool _keepOnce;

    public void Construct(LessonServices services) => _services = services;

    /// <summary>Ids of games on their way.</summary>
    public List<int> Loading { get; } = [];

    /// <summary>Ids of the games in <see cref="Lesson.MiniGames"/> that are whole, not placeholders.</summary>
    public List<int> InMemory { get; } = [];

    /// <summary>The whole game, fetched if it must be; none when that failed.</summary>
    /// <param name="given">The game itself, or only its placeholder.</param>
    public async Task<MiniGame?> Get(int index, MiniGame given)
    {
        while (Loading.Contains(given.ID))
            await _services.Frames.NextFrame(CancellationToken.None);

        if (InMemory.Contains(given.ID))
            return lesson.MiniGames[index];

        var game = given == lesson.MiniGames[index] ? await Fetch(given.ID) : given;
        if (game is not null)
            Keep(game, index);
        return game;
    }

    public async Task<MiniGame?> Fetch(int id)
    {
        try
        {
            return await _services.Content.Load(id) as MiniGame;
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Logger.LogException(e);
            return null;
        }
    }

    public async Task<IMiniGame> Download(MiniGame game, int weekNum, CancellationToken token)
    {
        token.ThrowIfCancellationRequested();
        if (InMemory.Contains(game.ID))
            return lesson.MiniGames[lesson.IndexOfGame(game.ID)];
        return await Fetch(game.ID).WaitAsync(token) ?? game;
    }

    /// <summary>Only lessons whose files are on the device are loaded ahead, and none is yet.</summary>
    public void PreloadAll() { }

    /// <inheritdoc cref="PreloadAll"/>
    public Task<IMiniGame?> PreloadFirst() => Task.FromResult<IMiniGame?>(null);

    public void StopLoading()
    {
        Loading.Clear();
        Logger.Log("Загрузка заданий остановлена");
    }

    public void TryClear(bool clearPreviews)
    {
        if (lesson.IsTest && _keepOnce)
        {
            _keepOnce = false;
            return;
        }
        if (InMemory.Count == 0)
            return;

        foreach (var game in lesson.MiniGames.Where(game => InMemory.Contains(game.ID)))
            game.ClearMemory();
        lesson.ForgetCurrentMiniGame();
        InMemory.Clear();
        Logger.Log("Задания урока очищенны");
        if (clearPreviews)
            ClearPreviews();
    }

    public async Task TryClearAfter(MiniGame game)
    {
        while (game.IsLeaving)
            await _services.Frames.NextFrame(CancellationToken.None);
        TryClear(clearPreviews: false);
    }

    public void ClearPreviews()
    {
        if (lesson.GamesPreviews.Count == 0)
            return;

        foreach (var preview in lesson.GamesPreviews)
            preview.TryDestroyTexture();
        lesson.GamesPreviews.Clear();
        Logger.Log("Превью заданий урока очищенны");
    }

    /// <summary>In a long test only the games around the current one stay in memory.</summary>
    public void ForgetBefore(int index)
    {
        _keepOnce = index < lesson.MiniGames.Count - 1;
        if (index == 0 || !_keepOnce)
            return;

        var before = lesson.MiniGames[index - 1];
        before.ClearMemory();
        lesson.MiniGames[index - 1] = new MiniGame(before.ID)
        {
            Title = before.Title,
            TicketsToAchieve = before.TicketsToAchieve,
            GameDataIds = before.GameDataIds,
            Statistic = before.Statistic,
        };
        InMemory.Remove(before.ID);
        Logger.Log("Предыдущее задание теста очищенно");
    }

    private void Keep(MiniGame game, int index)
    {
        // the record itself does not know what the lesson's list tells of it
        var placeholder = lesson.MiniGames[index];
        game.GameDataIds = placeholder.GameDataIds;
        game.Statistic = placeholder.Statistic;
        lesson.MiniGames[index] = game;
        InMemory.Add(game.ID);
    }
}
