using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Shell;

/// <summary>
/// The hints of a scene. Registered after everything that they point at: they lie above it. Each child's hints end for
/// good with the one that says so.
/// </summary>
/// <param name="api">Asked for only when hints end: a game alone plays without a server.</param>
public sealed class HintsManager(
    ISettings settings,
    ICurrentCoreGetter<IChild> currentChildHolder,
    INetwork network,
    Lazy<ApiService> api
) : IHasContent, IPausable
{
    private const string Showed = "showed";

    private readonly List<Hint> _hints = [];

    /// <summary>Off in the room: there they come again until the child has followed the last one.</summary>
    public bool Remembers { get; init; } = true;

    /// <summary>
    /// Places that no hint covers, as <see cref="Hint.PlaceOf(Widget?)"/> tells: the ways back and to the parents, the
    /// sound. A hint leads, but never locks.
    /// </summary>
    public List<Func<Rectangle?>> StaysOpen { get; } = [];

    internal Panel Content { get; } = new();
    Widget IHasContent.Content => Content;

    /// <summary>The first one with its id counts.</summary>
    public void AddHintToList(Hint hint)
    {
        hint.BelongTo(this);
        if (!_hints.Exists(known => known.HintId == hint.HintId))
            _hints.Add(hint);
    }

    /// <summary>Whether the current child gets hints, and can.</summary>
    public bool AreWanted => currentChildHolder.Value is { ShowHints: true } && network.IsAvailable;

    /// <summary>Whether the current child has followed the first hint of a kind.</summary>
    public bool WasShown(HintsEnum type) => _hints.Find(hint => hint.Type == type)?.HintShowedBefore() != false;

    public void ShowHintByType(HintsEnum type)
    {
        foreach (var hint in _hints.Where(hint => hint.Type == type && AreWanted).ToList())
            hint.Show(checkShowHints: true);
    }

    public void ShowSelectItemHint() => ShowHintByType(HintsEnum.SelectItem);

    /// <summary>The one that was added with the id of this one.</summary>
    public void ShowHint(Hint hint)
    {
        if (AreWanted)
            _hints.Find(known => known.HintId == hint.HintId)?.Show(checkShowHints: true);
    }

    /// <summary>They will come again.</summary>
    public void HideAllHints()
    {
        foreach (var hint in _hints)
            hint.JustHideHint();
    }

    /// <summary>The current child needs none any more, on no device.</summary>
    public async void SetHintsShowed()
    {
        if (currentChildHolder.Value is not { } child)
            return;
        child.ShowHints = false;
        if (!network.IsAvailable)
            return;

        try
        {
            var answer = await api.Value.SetHintsAsShowed();
            answer.ThrowIfRefused();
            Logger.Log("<color=yellow><b>[HintsManager]</b>Hints were set as showed</color>");
        }
        catch (RequestException e)
        {
            Logger.Log($"<color=red><b>[HintsManager]</b>Failed to set hints as showed</color> {e.Message}");
        }
    }

    void IPausable.OnPaused() => HideAllHints();

    void IPausable.OnResumed() { }

    internal bool WasShown(Hint hint) =>
        currentChildHolder.Value is not { } child || settings.GetText(KeyOf(hint, child.ID)) == Showed;

    internal IChild? ChildFor(Hint hint, bool checkShowHints) =>
        currentChildHolder.Value is { } child && (Remembers || child.ShowHints) && (checkShowHints || !WasShown(hint))
            ? child
            : null;

    internal void Remember(Hint hint, int childId)
    {
        if (Remembers)
            settings.Set(KeyOf(hint, childId), Showed);
    }

    internal void Report(string what, Hint hint)
    {
        if (network.IsAvailable)
            AmplitudeService.LogEvent(what + hint.HintId);
    }

    private static string KeyOf(Hint hint, int childId) => $"{hint.HintId}_{childId}";
}
