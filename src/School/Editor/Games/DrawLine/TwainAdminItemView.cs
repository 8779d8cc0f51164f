using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Two pictures of the form that belong together, each with its name.</summary>
public sealed class TwainAdminItemView : Panel
{
    private readonly CheckButton _isPair;
    private readonly (PictureField Image, InputBox Name)[] _sides;
    private ItemData[] _items = [];

    public TwainAdminItemView()
    {
        var layout = Layout.Load("TwainItem");
        Widgets.Add(layout.Root);
        _isPair = layout.Find<CheckButton>("_isPair");
        _sides =
        [
            (layout.Find<PictureField>("_topImage"), layout.Find<InputBox>("_topName")),
            (layout.Find<PictureField>("_bottomImage"), layout.Find<InputBox>("_bottomName")),
        ];
        foreach (var (index, (image, name)) in _sides.Index())
        {
            image.OnClick = () => OnClickImage?.Invoke(_items[index]);
            name.TextChangedByUser += (_, _) => _items[index].Name = name.Text;
            name.EditEnded += (_, _) => OnChanged?.Invoke();
        }
        _isPair.Click += (_, _) =>
        {
            foreach (var item in _items)
                item.isPair = _isPair.IsChecked;
            OnChanged?.Invoke();
        };
        layout.Find<PressButton>("RemoveButton").Click += (_, _) => OnRemoveClick?.Invoke();
    }

    public Action<ItemData>? OnClickImage { get; set; }

    /// <summary>A name or the switch. The items have taken it.</summary>
    public Action? OnChanged { get; set; }
    public Action? OnRemoveClick { get; set; }

    public void Set(ItemData top, ItemData bottom)
    {
        _items = [top, bottom];
        _isPair.IsChecked = top.isPair && bottom.isPair;
        foreach (var (index, (image, name)) in _sides.Index())
        {
            image.Show(_items[index].TextureData);
            name.Text = _items[index].Name;
        }
    }
}
