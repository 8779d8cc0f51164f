using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Home;

/// <summary>The screens as the model sees them: what is shown, and what covers it.</summary>
internal sealed class Screens : IFadeLogic, ILoadWheel, IPopUp
{
    public bool IsFadeClosed { get; private set; }
    public bool IsWheelShown { get; private set; }
    public List<string> Messages { get; } = [];
    public string? Scene { get; private set; }
    public string? PreviousSceneName => null;

    public bool IsFree => !IsFadeClosed && !IsWheelShown;

    public void LoadLevel(
        string sceneName,
        bool additive,
        Action? loaded,
        bool animated,
        bool fadeOutAtEnd,
        Action? onFailure
    )
    {
        Scene = sceneName;
        loaded?.Invoke();
    }

    public Task FadeInAsync()
    {
        IsFadeClosed = true;
        return Task.CompletedTask;
    }

    public void FadeOut() => IsFadeClosed = false;

    public void HideInstantly() => IsFadeClosed = false;

    public void ShowLoadWheel(bool transparent) => IsWheelShown = true;

    public void HideWheel() => IsWheelShown = false;

    public void Show(PopUpMessage message) => Messages.Add(message.Text);
}
