namespace Zorvishek.School.Editor;

/// <summary>One page on the way to the page that is shown.</summary>
public sealed class Transfer(string value, Action? openAction, Action? closeAction)
{
    private const int LongestTitle = 25;

    public string Value { get; internal set; } = Shorten(value);

    /// <summary>Shows the page again, with what it holds now.</summary>
    public Action? OpenAction { get; set; } = openAction;

    /// <summary>Hides the page when it is left.</summary>
    public Action? CloseAction { get; set; } = closeAction;

    /// <summary>Asked before the page is left: true lets it go. It may take its time, for a question or a save.</summary>
    public Func<Task<bool>>? RequestAction { get; set; }

    /// <summary>Ctrl+S.</summary>
    public Action? SaveAction { get; set; }

    internal static string Shorten(string value)
    {
        if (value.Length <= LongestTitle)
            return value;
        var end = char.IsHighSurrogate(value[LongestTitle - 1]) ? LongestTitle - 1 : LongestTitle;
        return value[..end] + "..."; // half an emoji can't be drawn
    }
}
