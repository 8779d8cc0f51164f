using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>A page of the song: its picture, and how much of its width the text may take.</summary>
public sealed class PageItemView : Panel
{
    private const float LeastWidth = 0.1f;

    private readonly PictureField _image;
    private readonly Vector2FieldView _sides;
    private readonly PressButton _adjust;
    private Vector2store _area = new(0, 1);

    public PageItemView()
    {
        var layout = Layout.Load("KaraokePage");
        Widgets.Add(layout.Root);
        _image = layout.Find<PictureField>("_image");
        _sides = layout.Find<Vector2FieldView>("_sides");
        _adjust = layout.Find<PressButton>("AdjustButton");
        _sides.XInput.Width = _sides.YInput.Width = 108; // a dragged edge has three places
        _image.OnClick = () => OnClickImage?.Invoke();
        _image.OnRemove = () => OnRemove?.Invoke();
        _adjust.Click += (_, _) => OnAdjust?.Invoke();
        _sides.X.Take(() => new(0, _area.Y - LeastWidth), () => _area.X, x => OnChanged?.Invoke(() => _area.X = x));
        _sides.Y.Take(() => new(_area.X + LeastWidth, 1), () => _area.Y, y => OnChanged?.Invoke(() => _area.Y = y));
    }

    public Action? OnClickImage { get; set; }
    public Action? OnRemove { get; set; }
    public Action? OnAdjust { get; set; }

    /// <summary>Gets the change, which is still to be made.</summary>
    public Action<Action>? OnChanged { get; set; }

    public void Set(TextureData? picture, Vector2store? area, bool isAdjusted)
    {
        _image.Show(picture);
        _sides.Visible = _adjust.Visible = area is not null;
        _area = area ?? new(0, 1);
        _sides.Show(_area.X, _area.Y);
        _adjust.Text = isAdjusted ? "Готово" : "Показать";
    }
}
