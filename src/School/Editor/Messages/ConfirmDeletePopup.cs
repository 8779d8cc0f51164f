namespace Zorvishek.School.Editor;

/// <summary>Asks once more before something can't be undone.</summary>
public sealed class ConfirmDeletePopup(EditorMessage message)
{
    public void Show(string text, Action onConfirm, string button = "Удалить") =>
        message.Show(new("Подтверждение", text) { ApplyText = button, Apply = onConfirm });
}
