using System.Diagnostics.CodeAnalysis;
using FontStashSharp;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// One texture for all letters and small pictures. The graphics card draws at one go what lies on one texture: a form
/// whose parts were scattered would take hundreds of strokes.
/// </summary>
internal sealed class Sheet : IDisposable
{
    private const int Side = 2048;
    private const int FirstNodes = 256;

    private readonly GraphicsDevice _device;
    private readonly List<Texture2D> _pages = [];

    public Sheet(GraphicsDevice device)
    {
        _device = device;
        TurnPage();
    }

    /// <summary>Everything on it was wiped off and must be laid on again.</summary>
    public event Action? Cleared;

    /// <summary>The letters go on the next page, too.</summary>
    public event Action<FontAtlas>? PageTurned;

    public FontAtlas Page { get; private set; }

    /// <param name="pixels">Rows from the top, colours multiplied by alpha.</param>
    public (Texture2D Texture, Rectangle Area) Add(int width, int height, ReadOnlySpan<Color> pixels)
    {
        // a border of the same colours, or smooth sampling would mix in the neighbours
        const int border = 1;
        var (x, y, wide, high) = (0, 0, width + 2 * border, height + 2 * border);
        if (!Page.AddRect(wide, high, ref x, ref y))
        {
            TurnPage();
            Page.AddRect(wide, high, ref x, ref y);
        }

        var bordered = new Color[wide * high];
        for (var row = 0; row < high; row++)
        {
            var from = Math.Clamp(row - border, 0, height - 1) * width;
            for (var column = 0; column < wide; column++)
                bordered[row * wide + column] = pixels[from + Math.Clamp(column - border, 0, width - 1)];
        }
        var texture = _pages[^1];
        texture.SetData(0, new Rectangle(x, y, wide, high), bordered, 0, bordered.Length);
        return (texture, new Rectangle(x + border, y + border, width, height));
    }

    [MemberNotNull(nameof(Page))]
    public void TurnPage()
    {
        var texture = new Texture2D(_device, Side, Side);
        _pages.Add(texture);
        Page = new FontAtlas(Side, Side, FirstNodes, texture);
        PageTurned?.Invoke(Page);
    }

    public void Clear()
    {
        Dispose();
        Cleared?.Invoke();
        TurnPage();
    }

    public void Dispose()
    {
        foreach (var page in _pages)
            page.Dispose();
        _pages.Clear();
    }
}
