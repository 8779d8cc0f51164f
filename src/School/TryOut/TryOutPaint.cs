/*
 * Lets the user paint on a sheet while a second sheet records the age of each spot within its
 * stroke. Pointer events on the left picture are turned into sheet pixels. DragBegan starts a
 * stroke, and StrokeTo fills the way to each new place with stamps. Stamp sets the effect's values
 * and paints both render targets in one pass. _last and _length carry the stroke from one event to
 * the next.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School;

/// <summary>
/// Paint on the left sheet. One effect fills two targets at once: the colour on the left, and how late in the stroke it came
/// on the right.
/// </summary>
public sealed class TryOutPaint : IHasContent, IDisposable
{
    /// <summary>
    /// Pixels along each side of a sheet. The sheets are shown at 800, so pointer places must be
    /// scaled by PixelOf.
    /// </summary>
    private const int Side = 512;
    /// <summary>
    /// Width of a stamp in sheet pixels, not in stage units.
    /// </summary>
    private const float Brush = 48;

    private readonly Stage _stage;
    private readonly TargetPainter _painter;
    private readonly Effect _brush;
    /// <summary>
    /// Colour first, age second. The order must match gl_FragData[0] and [1] in the effect.
    /// </summary>
    private readonly RenderTargetBinding[] _sheets;
    /// <summary>
    /// Where the latest stamp was laid, in sheet pixels; the next piece of the stroke goes on from
    /// here.
    /// </summary>
    private Vector2 _last;
    private float _length;

    public TryOutPaint(Stage stage, GraphicsDevice graphics)
    {
        _stage = stage;
        _painter = new TargetPainter(graphics);
        // Pixels farther than half the width from the middle are discarded, which makes the square
        // stamp round and leaves both sheets untouched at its corners.
        _brush = _painter.MakeEffect(
            """
            void main() {
                if (distance(uv, vec2(0.5)) > 0.5) discard;
                gl_FragData[0] = colour;
                gl_FragData[1] = vec4(vec3(age), 1.0);
            }
            """,
            [new ShaderValue("colour"), new ShaderValue("age", Columns: 1)],
            textures: []
        );
        // Comes after _painter is set, because NewSheet asks it for the device.
        _sheets = [NewSheet(), NewSheet()];
        _painter.Clear(_sheets, Color.White);

        stage.Root.Add(new PictureNode(Picture.White) { Tint = Palette.Page, Anchors = Anchors.Fill });
        var row = stage.Root.Add(new RowNode { Anchors = Anchors.Fill, Spacing = 80 });
        var sheet = row.Add(new PictureNode { Name = "colour", Surface = SheetAt(0) });
        row.Add(new PictureNode { Name = "age", Surface = SheetAt(1) });
        foreach (var shown in row.Children)
            shown.Size = new(800);

        sheet.DragsAtOnce = true;
        // Begins the age anew and lays one stamp at once, since StrokeTo lays none as long as the
        // pointer stays on the same pixel.
        sheet.DragBegan += e =>
        {
            _length = 0;
            _last = PixelOf(e);
            _painter.On(_sheets, () => Stamp(_last));
        };
        sheet.Dragged += e => StrokeTo(PixelOf(e));

        // Local places are counted from the middle of the picture, hence the added half. On a
        // picture 800 wide, 0 becomes pixel 256 and 200 becomes 384.
        Vector2 PixelOf(PointerEvent e) => (sheet.ToLocal(e.Place) / sheet.Size + new Vector2(0.5f)) * Side;
    }

    public Widget Content => _stage;

    /// <summary>
    /// Frees the effect and both targets made here. The stage was handed in and is left alone.
    /// </summary>
    public void Dispose()
    {
        _brush.Dispose();
        SheetAt(0).Dispose();
        SheetAt(1).Dispose();
    }

    private void StrokeTo(Vector2 pixel) =>
        _painter.On(
            _sheets,
            () =>
            {
                // Goes on until the target is met exactly, in steps of at most 2: from 0 to 5 the
                // stamps fall on 2, 4 and 5. Stamps this close make the stroke look unbroken
                // however fast the pointer moves.
                while (_last != pixel)
                    Stamp(_last = _last.Towards(pixel, step: 2));
            }
        );

    private void Stamp(Vector2 pixel)
    {
        // Each stamp counts as 2 pixels, including the first one and a shorter last step, so the
        // length is approximate.
        _length += 2;
        _brush.Parameters["colour"].SetValue(new Vector4(0.48f, 0.34f, 0.9f, 1));
        // Keeps the fraction of a thousand: 250 gives 0.25, and after 500 stamps the shade starts
        // again from black.
        _brush.Parameters["age"].SetValue(_length / 1000 % 1);
        // The area is given by its corner, so half the brush is taken off to centre the stamp:
        // pixel 100 covers 76 to 124.
        _painter.Paint(_brush, new Area(pixel.X - Brush / 2, pixel.Y - Brush / 2, Brush, Brush));
    }

    private RenderTarget2D SheetAt(int index) => (RenderTarget2D)_sheets[index].RenderTarget;

    /// <summary>
    /// PreserveContents matters, as the sheets are bound again for each piece of a stroke and must
    /// still hold the earlier stamps.
    /// </summary>
    private RenderTargetBinding NewSheet() =>
        new(
            new RenderTarget2D(
                _painter.Device,
                Side,
                Side,
                mipMap: false,
                SurfaceFormat.Color,
                DepthFormat.None,
                preferredMultiSampleCount: 0,
                RenderTargetUsage.PreserveContents
            )
        );
}
