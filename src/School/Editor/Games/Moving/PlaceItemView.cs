using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>A place on the screen, counted from its middle.</summary>
public sealed class PlaceItemView : RowPanel
{
    private readonly Vector2FieldView _fields = new();
    private readonly PressButton _remove = new("staff-white")
    {
        Icon = "icon-close",
        VerticalAlignment = VerticalAlignment.Bottom,
    };
    private Vector2store _place = new();

    public PlaceItemView()
    {
        Spacing = 4;
        Widgets.Add(_fields);
        Widgets.Add(_remove);
        _fields.XInput.TakeNumbers(() => MathF.Round(_place.X), x => OnChanged?.Invoke(() => _place.X = x));
        _fields.YInput.TakeNumbers(() => MathF.Round(_place.Y), y => OnChanged?.Invoke(() => _place.Y = y));
        _remove.Click += (_, _) => OnRemove?.Invoke();
    }

    /// <summary>Gets the change, which is still to be made.</summary>
    public Action<Action>? OnChanged { get; set; }

    /// <summary>None where it must stay.</summary>
    public Action? OnRemove
    {
        get;
        set
        {
            field = value;
            _remove.Visible = value is not null;
        }
    }

    public void Set(Vector2store place)
    {
        _place = place;
        _fields.XInput.ShowNumber(MathF.Round(place.X));
        _fields.YInput.ShowNumber(MathF.Round(place.Y));
    }
}
