using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Drawing;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>One balloon of the form.</summary>
public sealed class BalloonTypeItem : Panel
{
    private readonly PictureField _image;
    private readonly ColorField _color;
    private readonly TextFieldView _content;
    private readonly TextFieldView _size;
    private readonly CheckButton _right;
    private Balloon _balloon = new();

    public BalloonTypeItem()
    {
        var layout = Layout.Load("BalloonItem");
        Widgets.Add(layout.Root);
        _image = layout.Find<PictureField>("_image");
        _color = layout.Find<ColorField>("_color");
        _content = layout.Find<TextFieldView>("_content");
        _size = layout.Find<TextFieldView>("_size");
        _right = layout.Find<CheckButton>("_right");

        _image.OnClick = () => OnClickImage?.Invoke();
        _image.OnRemove = () => OnRemoveClick?.Invoke();
        _color.Click += (_, _) => OnClickColor?.Invoke();
        _content.TextInput.EditEnded += (_, _) =>
        {
            if (_content.TextInput.Text != (_balloon.content ?? ""))
                OnChangeParams?.Invoke(() => _balloon.content = _content.TextInput.Text);
        };
        _size.Number.Take(
            () => Balloons.SizeBounds,
            () => _balloon.size,
            size => OnChangeParams?.Invoke(() => _balloon.size = size)
        );
        _right.Click += (_, _) => OnChangeParams?.Invoke(() => _balloon.right = _right.IsChecked);
        layout.Find<PressButton>("DuplicateButton").Click += (_, _) => OnDuplicateClick?.Invoke();
    }

    public Action? OnClickImage { get; set; }
    public Action? OnClickColor { get; set; }
    public Action? OnRemoveClick { get; set; }
    public Action? OnDuplicateClick { get; set; }

    /// <summary>Gets the change, which is still to be made.</summary>
    public Action<Action>? OnChangeParams { get; set; }

    public void SetItem(Balloon balloon)
    {
        _balloon = balloon;
        _image.Show(balloon.texture);
        _color.Show(balloon.color.ToData());
        _content.TextInput.Text = balloon.content ?? "";
        _size.Number.Show(balloon.size);
        _right.IsChecked = balloon.right;
    }
}
