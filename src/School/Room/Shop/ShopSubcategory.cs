using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Room;

/// <summary>A tab's place. What it is called and shows, the section in view says.</summary>
public sealed class ShopSubcategory
{
    /// <summary>All tabs are seen at once: a child would not look for those beyond the edge.</summary>
    private const int Row = 1532;
    private const int Spacing = 10;
    private const int Widest = 230;

    private readonly PressButton _button;
    private readonly PictureBox _image;
    private readonly TextLabel _nameText;
    private int _width;

    public ShopSubcategory(int index, Action<ShopSubcategory> choose)
    {
        Index = index;
        _image = new PictureBox
        {
            Width = 84,
            Height = 84,
            HorizontalAlignment = HorizontalAlignment.Center,
        };
        _nameText = new TextLabel { HorizontalAlignment = HorizontalAlignment.Center };
        _button = new PressButton("white")
        {
            Id = $"tab-{index}",
            Content = new VerticalStackPanel
            {
                Widgets = { _image, _nameText },
                HorizontalAlignment = HorizontalAlignment.Center,
                VerticalAlignment = VerticalAlignment.Center,
            },
        };
        _button.Click += (_, _) => choose(this);
    }

    public int Index { get; }

    public Widget Content => _button;

    /// <param name="example">What is sold there.</param>
    public void Show(int section, ShopItem? example)
    {
        var tabs = ShopSections.All[section].Tabs;
        var name = tabs.ElementAtOrDefault(Index) ?? "";
        _width = Math.Min(Widest, (Row + Spacing) / tabs.Length - Spacing);
        _button.Visible = name.Length > 0;
        _nameText.Text = name;
        (_image.Picture, _image.Source) = (example?.GetPicture(), example?.Feed?.GetStoreIcon());
    }

    public void SetActiveBackground() => Wear("violet");

    public void SetNormalBackground() => Wear("white");

    private void Wear(string style)
    {
        _button.SetStyle(style);
        (_button.Width, _button.Height) = (_width, 156);
        _button.Padding = new Thickness(4, 6, 4, 24);
        _nameText.Size = 30;
    }
}
