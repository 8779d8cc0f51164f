using System.Reflection;
using System.Runtime.CompilerServices;
using FontStashSharp;

namespace Zorvishek.Engine.Forms;

/// <summary>How thick letters are.</summary>
public static class Weight
{
    public const int Normal = 600;
    public const int Bold = 700;
    public const int Heavy = 800;
    public const int Black = 900;
}

/// <summary>
/// The program's typeface in four weights. Letters are drawn for the window's own pixels: when its size changes, every
/// font in use draws its letters anew.
/// </summary>
public sealed class Fonts : IDisposable
{
    private static readonly int[] s_weights = [Weight.Normal, Weight.Bold, Weight.Heavy, Weight.Black];

    /// <summary>The font library counts a size from the top of a line to its bottom; this is how much that is of an em.</summary>
    private const float LineHeight = 1.364f;

    private readonly Sheet _sheet;
    private readonly Dictionary<int, FontSystem> _weights = [];
    private readonly Dictionary<SpriteFontBase, (int Weight, float Size)> _kinds = new(
        ReferenceEqualityComparer.Instance
    );

    internal Fonts(Sheet sheet)
    {
        _sheet = sheet;
        sheet.PageTurned += page =>
        {
            foreach (var system in _weights.Values)
                system.SetFontAtlas(page);
        };
    }

    /// <summary>Window pixels in a unit.</summary>
    public float Resolution { get; private set; } = 1;

    /// <summary>Changes with the resolution: who keeps measures of texts must take them again.</summary>
    public int Version { get; private set; }

    /// <param name="size">As designers count it: the height of the em square in units.</param>
    public SpriteFontBase Get(int weight, float size)
    {
        var font = System(weight).GetFont(size * LineHeight);
        _kinds.TryAdd(font, (weight, size));
        return font;
    }

    public float SizeOf(SpriteFontBase font) => Kind(font).Size;

    /// <summary>The same size in the weight that stands out from this one.</summary>
    public SpriteFontBase Bolder(SpriteFontBase font) =>
        Get(Kind(font).Weight < Weight.Heavy ? Weight.Heavy : Weight.Black, Kind(font).Size);

    public SpriteFontBase Resized(SpriteFontBase font, float size) => Get(Kind(font).Weight, size);

    public void Dispose()
    {
        foreach (var system in _weights.Values)
            system.Dispose();
        _weights.Clear();
    }

    /// <returns>Whether that changes the letters.</returns>
    internal bool DrawFor(float resolution)
    {
        if (resolution == Resolution)
            return false;

        Resolution = resolution;
        Version++;
        foreach (var system in _weights.Values)
        {
            system.Atlases.Clear();
            Settings(system).FontResolutionFactor = resolution;
        }
        foreach (var font in _kinds.Keys)
            Forget(font);
        _sheet.Clear();
        return true;
    }

    private (int Weight, float Size) Kind(SpriteFontBase font) =>
        _kinds.TryGetValue(font, out var kind) ? kind : (Weight.Normal, font.FontSize / LineHeight);

    private FontSystem System(int weight)
    {
        if (_weights.TryGetValue(weight, out var system))
            return system;

        var path = Assets.At("fonts", $"Nunito-{weight}.ttf");
        try
        {
            system = new FontSystem(new FontSystemSettings { FontResolutionFactor = Resolution });
            system.AddFont(File.ReadAllBytes(path));
            system.CurrentAtlasFull += (_, _) => _sheet.TurnPage();
            system.SetFontAtlas(_sheet.Page);
            return _weights[weight] = system;
        }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Error, $"No font from \"{path}\": {e.Message}");
            var other = Array.Find(s_weights, w => w != weight && File.Exists(Assets.At("fonts", $"Nunito-{w}.ttf")));
            if (other == 0)
                throw new FileNotFoundException($"There is no font in \"{Assets.At("fonts")}\".", e);
            return _weights[weight] = System(other);
        }
    }

    // The font library fixes the resolution when a font is made. Widgets everywhere hold such fonts, so those are
    // renewed in place: their letters and measures are taken from the settings again.
    private static void Forget(SpriteFontBase font)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.NonPublic;
        var type = typeof(DynamicSpriteFont);
        foreach (var cache in (string[])["_storages", "Kernings"])
        {
            var map = type.GetField(cache, own)!.GetValue(font)!;
            map.GetType().GetMethod("Clear")!.Invoke(map, null);
        }
        type.GetField("_lastStorage", own)!.SetValue(font, null);
        type.GetField("IndexedMetrics", own)!.SetValue(font, null);
        typeof(SpriteFontBase)
            .GetProperty("RenderFontSizeMultiplicator", own)!
            .SetValue(font, ((DynamicSpriteFont)font).FontSystem.FontResolutionFactor);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_settings")]
    private static extern ref FontSystemSettings Settings(FontSystem system);
}
