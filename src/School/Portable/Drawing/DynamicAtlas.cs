/*
 * Packs many small textures onto shared pages, so that things with different pictures can be drawn
 * together. AddTexture first asks the cache of each page, and only for a new texture takes a page
 * with room and has it painted there. One painter and one blit effect serve all pages; Dispose
 * releases the effect and the pages.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;

namespace Zorvishek.School.Portable;

/// <summary>Finds a cell for each texture, on as many pages as it takes.</summary>
public sealed class DynamicAtlas(GraphicsDevice device) : IDisposable
{
    private readonly TargetPainter _painter = new(device);
    private readonly List<AtlasPage> _pages = [];
    private Effect? _blit;

    public IReadOnlyList<AtlasPage> Pages => _pages;

    public AtlasPage AddTexture(Texture2D? texture, out Vector4 texCoords)
    {
        RoomUtility.HardAssert(texture is not null, "Dynamic atlas, failed to blit: Texture is null!");
        foreach (var known in _pages)
        {
            if (known.CheckCache(texture!, out texCoords))
                return known;
        }

        var page = GetPage();
        _blit ??= _painter.MakeEffect(
            "void main() { gl_FragColor = texture2D(_MainTex, vec2(uv.x, 1.0 - uv.y)); }",
            [],
            ["_MainTex"]
        );
        texCoords = page.AddTexture(texture!, _blit);
        return page;
    }

    public void Dispose()
    {
        foreach (var page in _pages)
            page.Dispose();
        _pages.Clear();
        _blit?.Dispose();
    }

    /// <summary>
    /// A page takes 64 textures, so the 65th different one opens a second page. A new page is
    /// cleared before it is listed, so its cells start white.
    /// </summary>
    private AtlasPage GetPage()
    {
        if (_pages.Find(page => !page.IsFull) is { } free)
            return free;
        var page = new AtlasPage(_painter);
        page.Clear();
        _pages.Add(page);
        return page;
    }
}
