namespace Zorvishek.School.Core;

/// <summary>Changes scenes behind a closed curtain.</summary>
public interface IFadeLogic
{
    /// <summary>
    /// With <paramref name="animated"/> the curtain closes, stays so for at least 1.2 s, and opens afterwards if asked.
    /// </summary>
    /// <param name="onFailure">The scene could not be opened; the curtain opens on the one before.</param>
    void LoadLevel(
        string sceneName,
        bool additive = false,
        Action? actionAfterLoad = null,
        bool animated = true,
        bool fadeOutAtEnd = true,
        Action? onFailure = null
    );

    /// <summary>Completes 1.2 s after the curtain began to close.</summary>
    Task FadeInAsync();
    void FadeOut();
    void HideInstantly();
    string? PreviousSceneName { get; }
}

/// <summary>The wheel over a veil that stops all input while something loads.</summary>
public interface ILoadWheel
{
    void ShowLoadWheel(bool transparent = false);
    void HideWheel();
}

public enum ButtonColor
{
    green,
    bigGreen,
    orange,

    /// <summary>There is no such button.</summary>
    none,
}

/// <summary>The one message above everything.</summary>
public interface IPopUp
{
    void Show(PopUpMessage message);
}

public sealed record PopUpMessage(string Title, string Text)
{
    public Action? OnButton { get; init; }
    public string Button { get; init; } = "OK";
    public ButtonColor Color { get; init; } = ButtonColor.green;
    public Action? OnClose { get; init; }
    public bool ShowWarning { get; init; }
    public bool ShowRabbit { get; init; }
    public AudioDictors Phrase { get; init; }
    public bool Veil { get; init; } = true;

    /// <summary>A second answer. It takes the place of the close button.</summary>
    public PopUpButton? Additional { get; init; }
}

public sealed record PopUpButton(string Text, ButtonColor Color = ButtonColor.green, Action? OnClick = null);

/// <summary>Says that the service is being repaired. Its only button ends the program.</summary>
public interface IServerErrorPopUp
{
    void ShowServerError();
}

/// <summary>The desk's screen, hidden while a game plays over it.</summary>
public interface IDeskCanvas
{
    void ShowCanvas();
    void HideCanvas();
}
