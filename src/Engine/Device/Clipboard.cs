using System.Reflection;
using Zorvishek.Engine.Window;

namespace Zorvishek.Engine.Device;

public interface IClipboard
{
    string Text { get; set; }
}

/// <summary>The system's clipboard, for the program and for its text fields.</summary>
public sealed class Clipboard : IClipboard
{
    /// <summary>
    /// From now on text fields go through here: the toolkit's own way needs a program that few machines have, and a
    /// pasting key would throw.
    /// </summary>
    public Clipboard()
    {
        const BindingFlags hidden = BindingFlags.Static | BindingFlags.NonPublic;
        var toolkit = typeof(TextCopy.Clipboard);
        toolkit.GetField("getFunc", hidden)!.SetValue(null, new Func<string>(() => Sdl.ClipboardText));
        toolkit.GetField("setAction", hidden)!.SetValue(null, new Action<string>(text => Sdl.ClipboardText = text));
    }

    public string Text
    {
        get => Sdl.ClipboardText;
        set => Sdl.ClipboardText = value;
    }
}
