using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.Forms;

/// <summary>The program's colours. Yellow is light: it falls only on the next step, the chosen thing and the reward.</summary>
public static class Palette
{
    public static readonly Color Ink = Rgb(0x35265E);
    public static readonly Color Second = Rgb(0x6B5B99);
    public static readonly Color Locked = Rgb(0x6F619E);
    public static readonly Color Disabled = Rgb(0x8F85B0);
    public static readonly Color Page = Rgb(0xF4F1FB);
    public static readonly Color Veil = Rgb(0x21153F) * 0.62f;
    public static readonly Color Preview = Rgb(0xD3CAEA);
    public static readonly Color Error = Rgb(0xC2372E);
    public static readonly Color Good = Rgb(0x1F8A3A);
    public static readonly Color Link = Rgb(0x6A46D6);
    public static readonly Color Chosen = Rgb(0x5133B0);

    public static readonly Color GreenLip = Rgb(0x1B7433);
    public static readonly Color VioletLip = Rgb(0x5133B0);
    public static readonly Color BlueLip = Rgb(0x1469BB);
    public static readonly Color OrangeLip = Rgb(0xBF4F18);

    public static Color Rgb(uint value) => new((byte)(value >> 16), (byte)(value >> 8), (byte)value);
}
