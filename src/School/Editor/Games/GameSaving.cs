using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>
/// Stores the game that is open, and asks before it is left. While a save runs, form and preview rest under a veil; the
/// way out stays free.
/// </summary>
public sealed class GameSaving(
    PageServices services,
    HeaderPath path,
    IMiniGameEditor games,
    SavingVeil veil,
    Clock clock
)
{
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(5);

    private Task<bool>? _saving;
    private CancellationTokenSource _abort = new();

    /// <summary>
    /// A picture on its way to the server, which knows its id already: a game that is stored before it would refer to
    /// nothing.
    /// </summary>
    public Task Sending { private get; set; } = Task.CompletedTask;

    /// <summary>The latest answer on leaving was that the changes are not wanted.</summary>
    public bool IsThrownAway { get; private set; }

    /// <summary>A press while a save is running waits for that one: a new game would be created twice.</summary>
    /// <returns>Whether the game is stored.</returns>
    public Task<bool> Save(MiniGameEditorView editor) =>
        _saving is { IsCompleted: false } running ? running : _saving = SaveOnce(editor);

    /// <summary>For <see cref="Transfer.RequestAction"/>.</summary>
    public async Task<bool> MayLeave(MiniGameEditorView editor)
    {
        IsThrownAway = false;
        if (_saving is { IsCompleted: false } running)
            return await BreaksOff(running);

        switch (await services.SaveRequest.Open("Редактор игр"))
        {
            case SaveRequestPopup.State.ApplySave:
                return await SaveWithPatience(editor);
            case SaveRequestPopup.State.CancelSave:
                return IsThrownAway = true;
            default:
                return false;
        }
    }

    private async Task<bool> SaveWithPatience(MiniGameEditorView editor)
    {
        var saving = Save(editor);
        using var end = new CancellationTokenSource();
        var patience = Task.Delay(s_patience, clock, end.Token);
        while (await Task.WhenAny(saving, patience, path.Hurried) is var first && first != saving)
        {
            if (first != patience)
            {
                if (await BreaksOff(saving))
                    return true;
                continue;
            }
            var text = $"Сохранение длится более {s_patience.TotalMinutes:0} минут \nПрервать?";
            if (await WantsToBreakOff("Сохранение игры", text, saving))
                BreakOff();
            patience = Task.Delay(s_patience, clock, end.Token);
        }
        end.Cancel();
        return await saving;
    }

    /// <returns>Whether staff leave the game without waiting for its save.</returns>
    private async Task<bool> BreaksOff(Task<bool> saving)
    {
        if (!await WantsToBreakOff("Идет сохранение", "Прервать?", saving))
            return false;
        IsThrownAway = !saving.IsCompleted;
        BreakOff();
        return true;
    }

    /// <summary>The question goes when the save has ended meanwhile.</summary>
    private async Task<bool> WantsToBreakOff(string title, string text, Task<bool> saving)
    {
        var answer = services.SaveRequest.Open(title, text, "Прервать", "Подождать");
        await Task.WhenAny(saving, answer);
        services.SaveRequest.Close();
        return await answer == SaveRequestPopup.State.ApplySave;
    }

    private void BreakOff()
    {
        _saving = null; // the next game's save must not wait for this one
        _abort.Cancel();
        games.ForceReject();
    }

    private async Task<bool> SaveOnce(MiniGameEditorView editor)
    {
        _abort = new CancellationTokenSource();
        if (!Sending.IsCompleted && !await IsSent(_abort.Token))
            return false;

        if (editor.FindProblem() is { } problem)
        {
            services.SaveRequest.ShowWarning(problem.Title, problem.Text);
            editor.ShowField(problem);
            return false;
        }

        if (string.IsNullOrEmpty(editor.Edited.Name))
            editor.Edited.Name = editor.Edited.Title;
        using var rest = veil.Show();
        var failed = "Предварительное сохранение игры прервано. Ошибка:";
        try
        {
            await editor.PreSaveLogic().WaitAsync(_abort.Token);
            failed = "Сохранение игры прервано. Ошибка:";
            Logger.Log("START SAVING");
            await games.Save(editor.Edited);
            services.Notices.Tell("Сохранено");
        }
        catch (Exception failure) when (failure is SaveRejectedException or OperationCanceledException)
        {
            Logger.LogError("Saving Promises Rejected");
            return false;
        }
        catch (Exception failure)
        {
            services.SaveError.Show(failed, failure);
            return false;
        }

        try
        {
            await editor.OnStored();
        }
        catch (Exception failure)
        {
            Logger.LogError($"What the game no longer needs was left on the server: {failure.Message}");
        }
        return true;
    }

    private async Task<bool> IsSent(CancellationToken abort)
    {
        using var rest = veil.Show();
        try
        {
            await Sending.WaitAsync(abort);
            return true;
        }
        catch (OperationCanceledException) when (abort.IsCancellationRequested)
        {
            return false;
        }
    }
}
