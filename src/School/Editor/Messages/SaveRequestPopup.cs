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

    public bool IsShown => message.IsShown;

    /// <summary>Whoever asked before and has no answer yet hears that the user stays.</summary>
    public Task<State> Open(string title = "Выход", string text = "Сохранить изменения перед выходом?")
    {
        _answer?.TrySetResult(State.CancelRequest);
        var answer = _answer = new();
        message.Show(
            new(title, text)
            {
                ApplyText = "Сохранить",
                Apply = () => answer.TrySetResult(State.ApplySave),
                CancelText = "Не сохранять",
                Cancel = () => answer.TrySetResult(State.CancelSave),
                Close = () => answer.TrySetResult(State.CancelRequest),
            }
        );
        return answer.Task;
    }

    /// <summary>Says why nothing was saved.</summary>
    public void ShowWarning(string title, string text)
    {
        _answer?.TrySetResult(State.CancelRequest);
        message.Show(new(title, text));
    }
}
