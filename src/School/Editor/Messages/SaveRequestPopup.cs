namespace Zorvishek.School.Editor;

/// <summary>Asks whether to save before a page is left.</summary>
public sealed class SaveRequestPopup(EditorMessage message)
{
    private TaskCompletionSource<State>? _answer;

    public enum State
    {
        /// <summary>Stay.</summary>
        CancelRequest = 0,

        /// <summary>Leave without saving.</summary>
        CancelSave = 1,
        ApplySave = 2,
    }

    /// <summary>Whoever asked before and has no answer yet hears that the user stays.</summary>
    public Task<State> Open(
        string title = "Выход",
        string text = "Сохранить изменения перед выходом?",
        string apply = "Сохранить",
        string cancel = "Не сохранять",
        string note = ""
    )
    {
        _answer?.TrySetResult(State.CancelRequest);
        var answer = _answer = new();
        message.Show(
            new(title, text)
            {
                Note = note,
                ApplyText = apply,
                Apply = () => answer.TrySetResult(State.ApplySave),
                CancelText = cancel,
                Cancel = () => answer.TrySetResult(State.CancelSave),
                Close = () => answer.TrySetResult(State.CancelRequest),
            }
        );
        return answer.Task;
    }

    /// <summary>It can't be taken back.</summary>
    public async Task<bool> AskToPublish(string text, string note) =>
        await Open("Публикация", text, "Опубликовать", "Отмена", note) == State.ApplySave;

    /// <summary>The question has answered itself.</summary>
    public void Close()
    {
        if (_answer is not { Task.IsCompleted: false } answer)
            return;
        message.Hide();
        answer.TrySetResult(State.CancelRequest);
    }

    /// <summary>Says why nothing was saved.</summary>
    public void ShowWarning(string title, string text)
    {
        _answer?.TrySetResult(State.CancelRequest);
        message.Show(new(title, text));
    }
}
