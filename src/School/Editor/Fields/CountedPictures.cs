/*
 * Keeps a row of picture fields whose length staff set by typing a number or pressing the button.
 * Neither changes the rows: both only raise CountChanged, and the owner answers by calling Show
 * with the new list, which redraws the rows and the number. The number field reads the shown count
 * again right after the event, so the old number returns if Show has not been called by then.
 */
using System.Collections.ObjectModel;
using Myra.Attributes;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;

namespace Zorvishek.School.Editor;

/// <summary>Pictures whose number is typed, or grows by a button. What stands in it in a layout stands beside the button.</summary>
public sealed class CountedPictures : ColumnPanel
{
    private readonly RowPanel _head = new() { Spacing = 16 };
    private readonly TextFieldView _count = new() { Id = "_count" };
    private readonly FormRows<PictureField> _pictures;
    private int _shown;

    public CountedPictures()
    {
        Spacing = 12;
        var add = new PressButton("staff-white")
        {
            Id = "AddItemButton",
            Icon = "icon-plus",
            Text = "Добавить",
            VerticalAlignment = VerticalAlignment.Bottom,
        };
        var items = new FlowPanel { Id = "_items", Spacing = 8 };
        _head.Widgets.Add(_count);
        _head.Widgets.Add(add);
        base.Widgets.Add(_head);
        base.Widgets.Add(items);
        // PictureWidth is read when a row is first made, so a later change reaches only rows made
        // after it.
        _pictures = new(items, () => new PictureField { Width = PictureWidth, FaceHeight = PictureWidth - 12 });
        // Most is asked anew for each entry. With 20, typing 25 leaves 25 in the field with the
        // allowed range below it, and raises nothing.
        _count.Number.TakeWhole(() => new(0, Most), () => _shown, count => CountChanged?.Invoke(count));
        add.Click += (_, _) =>
        {
            if (_shown < Most)
                CountChanged?.Invoke(_shown + 1);
        };
    }

    /// <summary>Staff want so many.</summary>
    public event Action<int>? CountChanged;

    /// <summary>
    /// Layout children land in the head after the number and the button, so the constructor needs
    /// base.Widgets for its own parts.
    /// </summary>
    [Content]
    public new ObservableCollection<Widget> Widgets => _head.Widgets;

    public string? Label
    {
        get => _count.Label;
        set => _count.Label = value;
    }

    public int CountWidth
    {
        get => _count.Width ?? 0;
        set => _count.Width = value;
    }

    public int PictureWidth { get; set; } = 104;
    public int Most { get; set; } = 20;

    /// <param name="pick">Gets the place of the picture that was pressed.</param>
    /// <param name="remove">Gets the place of the one whose cross was.</param>
    public void Show(IReadOnlyCollection<TextureData?> pictures, Action<int> pick, Action<int> remove)
    {
        _pictures.Show(
            pictures,
            (field, picture, place) =>
            {
                field.Show(picture);
                // Rows are reused, so the callbacks are set again with the present place.
                field.OnClick = () => pick(place);
                field.OnRemove = () => remove(place);
            }
        );
        _shown = pictures.Count;
        _count.Number.Show(_shown);
    }
}
