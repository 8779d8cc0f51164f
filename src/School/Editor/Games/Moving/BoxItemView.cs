using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>A box of the form with its pictures. The first one holds what belongs in no box.</summary>
public sealed class BoxItemView : Panel
{
    private readonly Layout _layout = Layout.Load("BoxItem");
    private readonly TextLabel _title;
    private readonly Widget _own;
    private readonly Widget _sides;
    private readonly Vector2FieldView _place;
    private readonly PressButton _editPlaces;
    private readonly FormRows<PictureField> _items;
    private BoxData _box = new();

    public BoxItemView()
    {
        Widgets.Add(_layout.Root);
        _title = _layout.Find<TextLabel>("_title");
        _own = _layout.Find<Widget>("_own");
        _sides = _layout.Find<Widget>("_sides");
        _place = _layout.Find<Vector2FieldView>("_place");
        _editPlaces = _layout.Find<PressButton>("EditPlacesButton");
        Front = _layout.Find<PictureField>("_front");
        Back = _layout.Find<PictureField>("_back");
        _items = new(_layout.Find<FlowPanel>("_items"), () => new PictureField { Width = 92, FaceHeight = 80 });

        _place.TakePlace(() => _box.Place, change => OnChangePlace?.Invoke(change));
        _editPlaces.Click += (_, _) => OnEditPlaces?.Invoke();
        _layout.Find<PressButton>("RemoveButton").Click += (_, _) => OnRemove?.Invoke();
        _layout.Find<PressButton>("AddItemButton").Click += (_, _) => OnAddItem?.Invoke();
    }

    public PictureField Front { get; }
    public PictureField Back { get; }

    /// <summary>Gets the change, which is still to be made.</summary>
    public Action<Action>? OnChangePlace { get; set; }
    public Action? OnEditPlaces { get; set; }
    public Action? OnRemove { get; set; }
    public Action? OnAddItem { get; set; }

    /// <param name="number">0 for what belongs in no box.</param>
    /// <param name="fillItem">Gives a picture's field its callbacks.</param>
    public void Set(BoxData box, int number, Action<PictureField, int> fillItem)
    {
        _box = box;
        _title.Text = number == 0 ? "Без коробки" : $"Коробка {number}";
        _own.Visible = _sides.Visible = number > 0;
        Front.Show(box.FrontImage);
        Back.Show(box.BackImage);
        ShowPlace();
        _items.Show(
            box.Items,
            (field, picture, item) =>
            {
                field.Show(picture);
                fillItem(field, item);
            }
        );
    }

    /// <summary>Staff have dragged the box in the preview.</summary>
    public void ShowPlace() => _place.Show(MathF.Round(_box.Place.X), MathF.Round(_box.Place.Y));

    /// <param name="isOffered">Places inside a box are moved only while the preview is edited.</param>
    public void ShowEditPlaces(bool isOffered, bool isOn)
    {
        _editPlaces.Visible = isOffered;
        _editPlaces.Text = isOn ? "Готово" : "Места";
        Background = isOn ? Theme.Current.Band : null;
    }
}
