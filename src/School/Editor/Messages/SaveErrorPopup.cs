using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>Says that the server has not done what was asked of it.</summary>
public sealed class SaveErrorPopup(EditorMessage message)
{
    public void Show(string text, string errors) => message.Show(new("Ошибка", text) { Details = errors });

    /// <summary>With the server's reasons where it gave any.</summary>
    public void Show(string text, Exception failure) =>
        Show(text, (failure as RequestException)?.Refusal?.Reasons ?? failure.Message);
}
