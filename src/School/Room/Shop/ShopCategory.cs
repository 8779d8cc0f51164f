/*
 * Draws the button of one section in the side column and switches it between two sizes. ShopRoom
 * makes one per section, turns them all Passive and then the chosen one Active; a click merely
 * hands this object to the callback.
 */
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Room;

/// <summary>The picture of a section, at the side. The chosen one reaches into the panel.</summary>
public sealed class ShopCategory
{
    private const int Step = 113;

    private readonly PressButton _button;

    public ShopCategory(int index, Action<ShopCategory> choose)
    {
        Index = index;
        var picture = ShopSections.All[index].Picture;
        _button = new PressButton("tile")
        {
            Id = "section-" + picture,
            Padding = new Thickness(0, 0, 0, 18),
            Content = new PictureBox
            {
                Source = "shop/" + picture,
                Width = 78,
                Height = 78,
                HorizontalAlignment = HorizontalAlignment.Center,
                VerticalAlignment = VerticalAlignment.Center,
            },
        };
        _button.Click += (_, _) => choose(this);
        Passive();
    }

    public int Index { get; }

    public Widget Content => _button;

    public void Active() => Stand(234, 124, -4);

    public void Passive() => Stand(176, 112, 0);

    /// <summary>
    /// Section 2 is passive at 226 and active at 222. Its active height of 124 ends at 346, so it
    /// overlaps the next button, which begins at 339.
    /// </summary>
    private void Stand(int width, int height, int above) =>
        (_button.Width, _button.Height, _button.Top) = (width, height, Index * Step + above);
}
