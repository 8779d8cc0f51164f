using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>Finds a region by a part of its name. The list unfolds below the field while somebody types.</summary>
public sealed class RegionPicker
{
    private readonly UniversalInputField _field;
    private readonly PressButton _arrow;
    private readonly Widget _list;
    private readonly ColumnPanel _items;

    public RegionPicker(UniversalInputField field, PressButton arrow, Widget list, ColumnPanel items)
    {
        _field = field;
        _arrow = arrow;
        _list = list;
        _items = items;
        new WholeDesktop(list).Pressed += CloseElsewhere;
        field.TextChangedByUser += () => Filter(field.Text);
        field.EditEnded += () =>
        {
            if (!_list.Visible || !_list.IsTouchInside)
                Done?.Invoke(); // else a region is being picked
        };
        arrow.Click += (_, _) =>
        {
            if (_list.Visible)
                Close();
            else
                Offer(All);
        };
    }

    /// <summary>A region was picked from the list, or somebody is done with typing.</summary>
    public event Action? Done;

    public bool IsFilled => All.Count > 0;

    /// <summary>None until they have come.</summary>
    public IReadOnlyList<Region> All { get; private set; } = [];

    public void Fill(IReadOnlyList<Region> regions) => All = regions;

    public void Close() => _list.Visible = false;

    private void CloseElsewhere()
    {
        if (!_list.Visible || _list.IsTouchInside || _arrow.IsTouchInside || _field.IsTouchInside)
            return;
        Close();
        Done?.Invoke(); // the list may have been touched before, and nothing picked
    }

    private void Filter(string input)
    {
        if (input.Length == 0)
        {
            Close();
            return;
        }

        Region[] found =
        [
            .. All.Where(region => region.Name?.Contains(input, StringComparison.OrdinalIgnoreCase) == true),
        ];
        if (found.Length == 0 && !char.IsLetterOrDigit(input[^1]))
            _field.Text = input[..^1]; // a slip at the end
        Offer(found);
    }

    private void Offer(IReadOnlyList<Region> regions)
    {
        _items.Widgets.Clear();
        foreach (var region in regions)
        {
            var item = new PressButton("calm-tab")
            {
                Id = $"region-{region.Name}",
                Content = new TextLabel { Text = region.Name, VerticalAlignment = VerticalAlignment.Center },
                Height = 64,
                HorizontalAlignment = HorizontalAlignment.Stretch,
            };
            item.Click += (_, _) =>
            {
                _field.Text = region.Name ?? "";
                Close();
                Done?.Invoke();
            };
            _items.Widgets.Add(item);
        }
        _list.Visible = regions.Count > 0;
    }
}
