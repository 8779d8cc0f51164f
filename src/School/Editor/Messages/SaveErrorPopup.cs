using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>Says that the server has not done what was asked of it.</summary>
public sealed class SaveErrorPopup(EditorMessage message)
{
    public void Show(string text, string errors) => message.Show(new("Ошибка", text) { Details = errors });

    /// <returns>Whether the work was done. Else staff have read why.</returns>
    public async Task<bool> Watch(string text, Task work)
    {
        try
        {
            await work;
            return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Show(text, failure);
            return false;
        }
    }

    public void Show(string text, Exception failure)
    {
        Logger.LogError($"{text} {failure.Message}"); // for who has to find out why
        Show(text, FailureWords.Of(failure));
    }
}
