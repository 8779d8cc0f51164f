using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Input;

namespace Zorvishek.Engine.Window;

/// <summary>
/// The keys that are held. MonoGame tells them by their letters and knows only the Latin ones: with a Russian layout Ctrl+V
/// would do nothing. Other letters count by their place, where the Latin one is printed too.
/// </summary>
public sealed class SystemKeys
{
    private const uint Pressed = 0x300;
    private const uint Released = 0x301;
    private const int PlaceOfA = 4;

    private readonly HashSet<Keys> _byPlace = [];

    public SystemKeys() => Sdl.Watch(Note);

    /// <param name="held">By the numbers of <see cref="Keys"/>.</param>
    public void Read(bool[] held)
    {
        var state = Keyboard.GetState();
        for (var i = 0; i < held.Length; i++)
            held[i] = state.IsKeyDown((Keys)i) || _byPlace.Contains((Keys)i);
    }

    private void Note(IntPtr e)
    {
        var kind = (uint)Marshal.ReadInt32(e);
        if (kind is not (Pressed or Released))
            return;

        var (place, letter) = (Marshal.ReadInt32(e, 16), Marshal.ReadInt32(e, 20));
        var key = Keys.A + place - PlaceOfA;
        if (kind == Released)
            _byPlace.Remove(key);
        else if (key is >= Keys.A and <= Keys.Z && letter is > 'z' and < 0x40000000) // above are keys without a letter
            _byPlace.Add(key);
    }
}
