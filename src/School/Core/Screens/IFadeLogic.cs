namespace Zorvishek.School.Core;

/// <summary>Changes scenes behind a closed curtain, which stays closed as long as anybody holds it.</summary>
public interface IFadeLogic
{
    /// <summary>
    /// With <paramref name="animated"/> the curtain is closed meanwhile, for at least 1.2 s. The task ends when the
    /// scene's components are made; what still has to come holds the curtain itself.
    /// </summary>
    /// <returns>False when the scene could not be opened. The one before is there, then.</returns>
    Task<bool> LoadLevel(string sceneName, bool additive = false, bool animated = true);

    /// <summary>Closes the curtain until the hold is disposed.</summary>
    IDisposable FadeIn();

    /// <summary>Like <see cref="FadeIn"/>; completes 1.2 s after the curtain began to close.</summary>
    Task<IDisposable> FadeInAsync();

    /// <summary>Opens the curtain whoever holds it.</summary>
    void HideInstantly();
    string? PreviousSceneName { get; }

    /// <summary>Somebody waits behind it.</summary>
    bool IsClosed { get; }
}

/// <summary>The wheel over a veil that stops all input while something loads.</summary>
public interface ILoadWheel
{
    /// <summary>It turns until every hold is disposed.</summary>
    IDisposable ShowLoadWheel(bool transparent = false);

    /// <summary>Hides it whoever holds it.</summary>
    void HideWheel();

    bool IsShown { get; }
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

/// <summary>Tells a child that there is no lesson for it here, and how it goes on.</summary>
public interface IRoadEnd
{
    void Show();
}

public sealed record PopUpMessage(string Title, string Text)
{
    public Action? OnButton { get; init; }
    public string Button { get; init; } = "OK";
    public ButtonColor Color { get; init; } = ButtonColor.green;
    public Action? OnClose { get; init; }

    /// <summary>The cross ends the program, so no key presses it: a child may be at the keyboard.</summary>
    public bool CloseQuits { get; init; }

    /// <summary>
    /// Its button ends, leaves or removes something. Enter and Escape both give the second answer: somebody may have been
    /// typing when the message came.
    /// </summary>
    public bool IsGrave { get; init; }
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
    /// <summary>It is there again when every hold is disposed.</summary>
    IDisposable HideCanvas();

    /// <summary>Shows it whoever hides it.</summary>
    void ShowCanvas();
}
