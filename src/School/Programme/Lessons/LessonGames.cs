using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Brings the games of one lesson into memory and lets them go again.</summary>
internal sealed class LessonGames(Lesson lesson)
{
    private LessonServices _services = null!;

    private CancellationTokenSource? _loading;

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

        if (!InMemory.Contains(given.ID))
        {
            var game = given == lesson.MiniGames[index] ? await Fetch(given.ID) : given;
            if (game is null)
                return null;

            Keep(game, index);
            if (!lesson.IsTest && InMemory.Count == 1)
                PreloadAll();
        }
        if (lesson.IsTest)
            PreloadNext(index);
        return lesson.MiniGames[index];
    }

    public async Task<MiniGame?> Fetch(int id)
    {
        try
        {
            return await Load(id, Week, mustBeWhole: false);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Logger.LogException(e);
            return null;
        }
    }

    public async Task<IMiniGame> Download(MiniGame game, int weekNum, CancellationToken token, bool mustBeWhole)
    {
        token.ThrowIfCancellationRequested();
        // a game in memory says nothing about the files
        if (!mustBeWhole && InMemory.Contains(game.ID))
            return lesson.MiniGames[lesson.IndexOfGame(game.ID)];
        return await Load(game.ID, weekNum, mustBeWhole).WaitAsync(token) ?? game;
    }

    /// <summary>Only a lesson whose files are on the device is loaded ahead.</summary>
    public void PreloadAll()
    {
        if (InMemory.Count > 1 || !IsPreloaded(Week))
            return;

        _loading ??= new();
        foreach (var game in lesson.MiniGames.Where(g => !InMemory.Contains(g.ID) && !Loading.Contains(g.ID)).ToList())
            Preload(game, _loading.Token).Unawaited();
    }

    /// <inheritdoc cref="PreloadAll"/>
    public async Task<IMiniGame?> PreloadFirst() =>
        lesson.MiniGames is [var first, ..] && !InMemory.Contains(first.ID) && IsPreloaded(Week)
            ? await Preload(first, CancellationToken.None)
            : null;

    public void StopLoading()
    {
        _loading?.Cancel();
        _loading = null;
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
        if (InMemory.Count == 0 || lesson.IsPlayed)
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
        if (!InMemory.Contains(game.ID) && !game.IsRunning)
            game.ClearMemory(); // of an additional programme: each run has a game of its own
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
        if (!InMemory.Remove(before.ID))
            return; // only its placeholder is here: of an additional programme, each run has a game of its own
        before.ClearMemory();
        lesson.MiniGames[index - 1] = new MiniGame(before.ID)
        {
            Title = before.Title,
            TicketsToAchieve = before.TicketsToAchieve,
            GameDataIds = before.GameDataIds,
            Statistic = before.Statistic,
        };
        Logger.Log("Предыдущее задание теста очищенно");
    }

    private int Week => _services.CurrentCourse.Value?.CurrentWeekNum ?? lesson.WeekNum;

    private bool IsPreloaded(int week) =>
        _services.Files.Find(_services.CurrentCourse.Value, week, lesson)?.IsPreloaded == true;

    /// <exception cref="IOException">Not all of it has arrived.</exception>
    private async Task<MiniGame?> Load(int id, int week, bool mustBeWhole)
    {
        var record = await _services.Files.LoadGame(_services.CurrentCourse.Value, week, lesson, id, mustBeWhole);
        return record is MiniGame { IsIncomplete: true } game
            ? throw new IOException($"{string.Join(", ", game.MissingMembers)} of game {id} have not arrived.")
            : record as MiniGame;
    }

    private void PreloadNext(int index)
    {
        if (
            lesson.MiniGames.ElementAtOrDefault(index + 1) is { } next
            && !InMemory.Contains(next.ID)
            && !Loading.Contains(next.ID)
        )
            Preload(next, CancellationToken.None).Unawaited();
    }

    /// <summary>None when it failed: the game is fetched again when it is played.</summary>
    private async Task<MiniGame?> Preload(MiniGame placeholder, CancellationToken token)
    {
        Loading.Add(placeholder.ID);
        try
        {
            var game = (MiniGame)await Download(placeholder, Week, token, mustBeWhole: false);
            token.ThrowIfCancellationRequested();
            if (game == placeholder)
                return null;
            if (!InMemory.Contains(game.ID))
                Keep(game, lesson.IndexOfGame(game.ID));
            return game;
        }
        catch (Exception e) when (e is OperationCanceledException or IOException)
        {
            return null;
        }
        finally
        {
            Loading.Remove(placeholder.ID);
        }
    }

    private void Keep(MiniGame game, int index)
    {
        // the record itself does not know what the lesson's list tells of it
        var placeholder = lesson.MiniGames[index];
        game.GameDataIds = placeholder.GameDataIds;
        game.Statistic = placeholder.Statistic;
        lesson.MiniGames[index] = _services.Records.Fill(game);
        InMemory.Add(game.ID);
    }
}
