using FontStashSharp;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using Myra.Graphics2D.TextureAtlases;
using Myra.Graphics2D.UI.Styles;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// How everything looks, by the names that layouts use. The toolkit keeps its stylesheet in a static, and widgets of a
/// layout have no constructor to ask in: so the theme is found there too.
/// </summary>
public sealed partial class Theme : Stylesheet, IDisposable
{
    private readonly GraphicsDevice _device;
    private readonly Dictionary<(string Name, bool Grey), ThemePicture> _pictures = [];
    private readonly Sheet _sheet;

    public Theme(GraphicsDevice device)
    {
        _device = device;
        _sheet = new Sheet(device);
        Letters = new Fonts(_sheet);
        var white = new Texture2D(device, 1, 1);
        white.SetData([Color.White]);
        var atlas = new TextureRegionAtlas { ["white"] = new TextureRegion(white) };
        typeof(Stylesheet).GetProperty(nameof(Atlas))!.SetValue(this, atlas);

        AddLabels();
        AddButtons();
        AddPlates();
        AddFields();
        AddRest();
    }

    public static new Theme Current =>
        Stylesheet.Current as Theme
        ?? throw new InvalidOperationException("Widgets can be made only once the window is open.");

    public Fonts Letters { get; }

    /// <summary>Grounds for panels, with room for what lies on them.</summary>
    public Dictionary<string, WidgetStyle> PlateStyles { get; } = [];

    /// <summary>What lies behind the chosen one of several lines.</summary>
    public IBrush Band => field ??= Patch("calm-tab-on", 20);

    // the toolkit finds the styles of a widget by the name of its class
    public Dictionary<string, LabelStyle> TextLabelStyles => LabelStyles;
    public Dictionary<string, TextBoxStyle> InputBoxStyles => TextBoxStyles;
    public Dictionary<string, ScrollViewerStyle> ScrollBoxStyles => ScrollViewerStyles;
    public Dictionary<string, ButtonStyle> DropdownStyles => ButtonStyles;

    /// <summary>The picture <c>assets/pictures/NAME.png</c>, shared by all who show it.</summary>
    public ThemePicture Picture(string name, bool grey = false)
    {
        if (!_pictures.TryGetValue((name, grey), out var picture))
            _pictures[(name, grey)] = picture = new ThemePicture(name, _device, _sheet, grey);
        return picture;
    }

    public void Dispose()
    {
        foreach (var picture in _pictures.Values)
            picture.Dispose();
        Letters.Dispose();
        _sheet.Dispose();
        Atlas["white"].Texture.Dispose();
    }

    private NinePatch Patch(string name, int left, int top, int right, int bottom) =>
        new(Picture(name), new Thickness(left, top, right, bottom));

    private NinePatch Patch(string name, int border) => Patch(name, border, border, border, border);

    private SpriteFontBase Font(int weight, float size) => Letters.Get(weight, size);
}
