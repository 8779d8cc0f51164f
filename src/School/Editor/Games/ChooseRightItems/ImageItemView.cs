using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>A card of the form: a picture, its caption, and whether it is a right answer.</summary>
public sealed class ImageItemView : Panel
{
    private readonly PictureField _image;
    private readonly InputBox _name;
    private readonly CheckButton _correct;

    public ImageItemView()
    {
        var layout = Layout.Load("ImageItem");
        Widgets.Add(layout.Root);
        _image = layout.Find<PictureField>("_image");
        _name = layout.Find<InputBox>("_name");
        _correct = layout.Find<CheckButton>("_correct");
        _image.OnClick = () => OnClickImage?.Invoke();
        _image.OnRemove = () => OnRemoveClick?.Invoke();
        _name.EditEnded += (_, _) => OnNameChange?.Invoke(_name.Text);
        _correct.Click += (_, _) => OnToggleCorrect?.Invoke(_correct.IsChecked);
    }

    public Action? OnClickImage { get; set; }
    public Action? OnRemoveClick { get; set; }
    public Action<bool>? OnToggleCorrect { get; set; }

    /// <summary>Somebody is done with typing.</summary>
    public Action<string>? OnNameChange { get; set; }

    /// <param name="picture">Without one there is nothing to name or to choose yet.</param>
    public void Set(TextureData? picture, string name, bool isCorrect)
    {
        _image.Show(picture);
        _name.Text = name;
        _correct.IsChecked = isCorrect;
        _name.Enabled = _correct.Enabled = picture is { IsBlank: false };
    }
}
