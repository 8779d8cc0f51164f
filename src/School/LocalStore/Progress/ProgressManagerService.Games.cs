using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

// The end of a game: its result, and whether the child gets tickets for it.
public sealed partial class ProgressManagerService
{
    /// <summary>So long a child waits for the server at the end of a game. Its result is safe on the device by then.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(4);

    public async void StoreCompletedGame(
        ILesson lesson,
        int gameIndex,
        bool isWin,
        string description,
        Action<bool>? afterProgressStored,
        MiniGameStatus oldStatus
    )
    {
        try
        {
            if (gameIndex < lesson.MiniGames.Count)
                await StoreGame(lesson, gameIndex, isWin, description, oldStatus);
            else
                crashReports.Breadcrumb(
                    $"Количество игр меньше чем запрашиваемый индекс в уроке ({lesson.Description}[{lesson.ID}]) "
                );
        }
        catch (Exception e)
        {
            ShowNotStored(e);
        }
        afterProgressStored?.Invoke(isWin); // the game waits for it
    }

    private async Task StoreGame(
        ILesson lesson,
        int gameIndex,
        bool isWin,
        string description,
        MiniGameStatus oldStatus
    )
    {
        if (Current() is not { } place)
            return;

        Logger.Log("<color=blue><b>[ProgressManagerService]</b> Storing completed games local. </color>");
        var game = lesson.MiniGames[gameIndex];
        var results = place.Progress.CompletedGames;
        var previous = results.GetValueOrDefault(game.ID);
        var result = new CompletedGameData(
            lesson,
            gameIndex,
            wasRewarded: previous?.WasRewarded ?? oldStatus.IsCompleted,
            shouldAddTickets: previous?.ShouldAddTickets ?? false
        );
        results[game.ID] = result;
        place.Progress.MoveToFront(game.ID);
        var isStored = await file.StoreUserProgress(place.User);

        var isFirstWin =
            isWin && !oldStatus.IsCompleted && previous is not { WasRewarded: true } and not { ShouldAddTickets: true };
        var isPaid = isFirstWin; // the game hears of it last: whoever leaves it earlier would be paid twice
        var isOver = false; // the child sees its tickets, whatever the server says later
        if (api.IsNetworkAvailable)
        {
            var sending = uploader.InTurn(Send);
            await Task.WhenAny(sending, Task.Delay(s_patience, time));
            if (sending.IsCompleted)
                await sending;
            else
                TellLater(sending);
            isOver = true;
        }
        if (isPaid)
            ShowTickets();
        if (isFirstWin && result.Synchronized)
            RefreshTickets(place.Child).Unawaited(); // another device may have won the same game

        void ShowTickets()
        {
            if (!result.Synchronized)
            {
                unsentTickets.Won(place.Child, result);
                unsentTickets.Promise(place.Child, result.TicketsCount);
                if (!isStored)
                    ShowFullDisk();
            }
            if (lesson.CurrentMiniGame is { } running && running.ID == game.ID && running.IsPlaying())
                running.AddTicketsForGameWin = true;
            else
                GiveTickets(place.Child, result.TicketsCount); // it has left before the end screen could show them
        }

        async Task Send()
        {
            try
            {
                var answer = await api.StoreCompletedGame(
                    lesson.InWeekIndex,
                    gameIndex,
                    lesson.ID,
                    result.GameStatus,
                    place.Child.ID,
                    isWin,
                    description,
                    game.ID
                );
                answer.ThrowIfRefused();
                if (isWin || !result.ShouldAddTickets)
                    result.Sent();
                else
                    uploader.SendNow().Unawaited(); // only an upload tells of the win before, whose tickets are owed
                place.Course.CompletedGames.AddMissing(game.ID);
                // the child has already seen those of a win that the server learns of only now
                if (!isOver)
                    isPaid = answer.Data?.AddTickets == true && previous is not { ShouldAddTickets: true };
                if (!isOver && isPaid)
                    unsentTickets.Promise(place.Child, result.TicketsCount); // the server's total has them from now on
                unsentTickets.Keep(place.Child, place.User);
                if (isOver && isFirstWin)
                    RefreshTickets(place.Child).Unawaited();
            }
            catch (RequestException e) when (e.IsRefused)
            {
                if (!isOver)
                    isPaid = false;
                else if (isFirstWin)
                    place.Child.AddTickets(-result.TicketsCount); // they were shown too soon
                Restore(results, result, previous);
                await file.StoreUserProgress(place.User);
                throw;
            }
            catch (RequestException e)
            {
                Logger.Log($"[ProgressManagerService] Kept for the next upload: {e.Message}");
                uploader.SendLater();
            }
            await file.StoreUserProgress(place.User);
        }
    }

    private async void TellLater(Task sending)
    {
        try
        {
            await sending;
        }
        catch (Exception e)
        {
            ShowNotStored(e);
        }
    }

    /// <summary>The tickets end with the program, unless there is room by then.</summary>
    private void ShowFullDisk() =>
        popUp.Show(
            new(
                "Билеты не сохраняются",
                "Похоже, диск заполнен. Освободите на нём место, не закрывая программу: тогда ни один билет не пропадёт."
            )
            {
                Phrase = AudioDictors.Modal_4,
            }
        );

    private void ShowNotStored(Exception failure)
    {
        Logger.LogError($"COMPLETED GAME STORING FAILED {failure}");
        popUp.Show(new("Ошибка", "Не удалось сохранить результат выполнения задания. Попробуйте ещё раз."));
    }
}
