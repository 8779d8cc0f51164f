/*
 * Plays the curtain, the load wheel, the pop-ups and the scene loader for the tests without
 * drawing anything: covers are counted as holds until they are freed, and scenes and messages are
 * only remembered.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Home;

/// <summary>The screens as the model sees them: what is shown, and what covers it.</summary>
internal sealed class Screens : IFadeLogic, ILoadWheel, IPopUp
{
    private readonly Holds _curtain = new(() => { }, () => { });
    private readonly Holds _wheel = new(() => { }, () => { });

    public bool IsClosed => _curtain.Any;
    public bool IsShown => _wheel.Any;
    public List<string> Messages { get; } = [];
    public PopUpMessage? Message { get; private set; }
    public string? Scene { get; private set; }
    public string? PreviousSceneName => null;

    public bool IsFree => !IsClosed && !IsShown;

    public Task<bool> LoadLevel(string sceneName, bool additive = false, bool animated = true)
    {
        // Loads nothing and reports success at once, whatever the other arguments say.
        Scene = sceneName;
        return Task.FromResult(true);
    }

    public IDisposable FadeIn() => _curtain.Take();

    public Task<IDisposable> FadeInAsync() => Task.FromResult(FadeIn());

    public void HideInstantly() => _curtain.FreeAll();

    public IDisposable ShowLoadWheel(bool transparent) => _wheel.Take();

    public void HideWheel() => _wheel.FreeAll();

    public void Show(PopUpMessage message)
    {
        // Message is the latest one, whose button a test can press, while Messages grows with
        // every call and is not emptied here.
        Message = message;
        Messages.Add(message.Text);
    }
}
