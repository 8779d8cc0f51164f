using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>Says that the server has not done what was asked of it.</summary>
public sealed class SaveErrorPopup(EditorMessage message)
{
    public void Show(string text, string errors) => message.Show(new("Ошибка", text) { Details = errors });

    public void Show(string text, Exception failure)
    {
        Logger.LogError($"{text} {failure.Message}"); // for who has to find out why
        Show(text, FailureWords.Of(failure));
    }
}
