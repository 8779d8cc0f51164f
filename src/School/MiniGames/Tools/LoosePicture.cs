using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>A picture that can be taken up, with its shadow on the ground.</summary>
public class LoosePicture(Sprite? sprite) : PictureNode(sprite)
{
    private static readonly Material s_shadow = new(Shader.Silhouette);

    /// <summary>Units from the picture to its shadow. What lies flat can't be moved.</summary>
    public float Height
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    } = 10;

    protected override void Draw(StagePainter painter)
    {
        if (Height > 0 && Sprite?.Picture is { IsDestroyed: false } picture)
        {
            var area = new Area(Area.Left, Area.Bottom - Height, Area.Width, Area.Height);
            painter.Draw(picture.Texture(painter.Device), area, Palette.Ink * 0.25f, material: s_shadow);
        }
        base.Draw(painter);
    }
}
