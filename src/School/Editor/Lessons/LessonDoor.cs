using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>The way from a list to the form of a lesson or a test, one at a time.</summary>
public sealed class LessonDoor(
    LessonEditorView form,
    SaveErrorPopup saveError,
    ILoadWheel wheel,
    Clock clock,
    SceneLife life
)
{
    private const int MaxOpeningTime = 80;

    private Task _opening = Task.CompletedTask;

    /// <summary>The list stays when the lesson can't be had, or takes too long.</summary>
    /// <param name="open">Fetches the lesson, or makes a new one.</param>
    public void Open(EditorPage list, Func<CancellationToken, Task<LessonEditor>> open) =>
        life.Run(ended => _opening = _opening.IsCompleted ? Open(list, open, ended) : _opening);

    private async Task Open(EditorPage list, Func<CancellationToken, Task<LessonEditor>> open, CancellationToken ended)
    {
        using var turning = wheel.ShowLoadWheel();
        using var late = CancellationTokenSource.CreateLinkedTokenSource(ended);
        try
        {
            var opened = await open(late.Token).WaitAsync(TimeSpan.FromSeconds(MaxOpeningTime), clock, ended);
            if (!list.IsContentActive)
                return;
            list.SetActive(false);
            form.Open(opened);
        }
        catch (TimeoutException)
        {
            Logger.LogError("[LessonDoor] Reject loading lesson by timeout");
            saveError.Show("Ошибка загрузки", $"Загрузка длится больше {MaxOpeningTime} секунд");
            await late.CancelAsync();
        }
        catch (Exception failure) when (!ended.IsCancellationRequested)
        {
            Logger.LogError($"[LessonDoor] Load lesson failed: {failure.Message}");
            saveError.Show("Урок не открыт. Ошибка:", failure);
        }
    }
}
