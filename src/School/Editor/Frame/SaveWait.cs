using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Editor;

/// <summary>
/// Waits for a save on the way out of a page. Who has waited for a while, or goes on meanwhile, is offered not to.
/// </summary>
public sealed class SaveWait(HeaderPath path, SaveRequestPopup question, Clock clock)
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(1);

    /// <param name="asksAtOnce">The save was running already when somebody wanted to leave.</param>
    /// <returns>
    /// Whether the save has ended, whatever became of it. Else nobody waits for it any longer, though it may still arrive.
    /// </returns>
    public async Task<bool> Ends(Task save, bool asksAtOnce = false)
    {
        if (!asksAtOnce)
            await Task.WhenAny(save, path.Hurried, Task.Delay(s_patience, clock));
        while (!save.IsCompleted)
        {
            // who has gone another way meanwhile is not asked any more
            if (path.IsRequest && await IsGivenUp(save))
                return false;
            await Task.WhenAny(save, path.Hurried);
        }
        return true;
    }

    /// <summary>The question goes by itself when the save has ended meanwhile.</summary>
    private async Task<bool> IsGivenUp(Task save)
    {
        var answer = question.Open(
            "Идёт сохранение",
            "Сервер ещё не ответил. Уйти, не дожидаясь его?",
            "Не ждать",
            "Подождать",
            "Что не успеет сохраниться, пропадёт."
        );
        await Task.WhenAny(save, answer);
        question.Close();
        return await answer == SaveRequestPopup.State.ApplySave;
    }
}
