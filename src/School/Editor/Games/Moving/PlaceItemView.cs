using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

internal static class PlaceFields
{
    /// <param name="changed">Gets the change, which is still to be made.</param>
    public static void TakePlace(this Vector2FieldView fields, Func<Vector2store> place, Action<Action> changed)
    {
        fields.X.Take(() => Places.Across, () => MathF.Round(place().X), x => changed(() => place().X = x));
        fields.Y.Take(() => Places.Upright, () => MathF.Round(place().Y), y => changed(() => place().Y = y));
    }
}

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
        _fields.TakePlace(() => _place, change => OnChanged?.Invoke(change));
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
        _fields.Show(MathF.Round(place.X), MathF.Round(place.Y));
    }
}
