using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>Suggestions under a field, for the word that is being typed. Arrows and Enter choose, as the pointer does.</summary>
public sealed class TagsDropDown
{
    private const int EntryHeight = 48;
    private const int MostRows = 7;

    private readonly InputBox _field;
    private readonly Panel _list = new()
    {
        Id = "Suggestions",
        Background = Theme.Current.PlateStyles["calm-drop-list"].Background,
        Padding = Theme.Current.PlateStyles["calm-drop-list"].Padding,
    };
    private List<string> _found = [];
    private int _marked = -1;

    public TagsDropDown(InputBox field)
    {
        _field = field;
        field.TextChangedByUser += (_, _) => FilterDropdown();
        field.EditEnded += (_, _) => Close();
        field.KeyDown += (_, key) => OnKey(key.Data);
    }

    public Func<IEnumerable<string>> TagsList { get; set; } = () => [];

    public string DropListTitle { get; set; } = "Выберите тэг";

    private string Text => _field.Text;

    /// <summary>Where the last word begins.</summary>
    private int WordStart => Text.LastIndexOf(' ') + 1;

    private bool IsOpen => _list.Desktop is not null;

    private void FilterDropdown()
    {
        var word = Text[WordStart..];
        _found =
            word.Length == 0
                ? []
                : [.. TagsList().Where(tag => tag.Contains(word, StringComparison.OrdinalIgnoreCase))];
        _marked = -1;
        if (_found.Count == 0 || _found is [var only] && only == word)
            Close();
        else
            Open();
    }

    private void Open()
    {
        if (_field.Desktop is not { } desktop)
            return;

        var rows = new ColumnPanel();
        rows.Widgets.Add(new TextLabel("staff-second") { Text = DropListTitle, Margin = new Thickness(20, 10) });
        for (var i = 0; i < _found.Count; i++)
        {
            var tag = _found[i];
            var row = new PressButton(i == _marked ? "staff-tab-on" : "staff-entry")
            {
                Id = tag,
                Height = EntryHeight,
                HorizontalAlignment = HorizontalAlignment.Stretch,
                Content = new TextLabel { Text = tag, VerticalAlignment = VerticalAlignment.Center },
            };
            row.Click += (_, _) => SetTextFromDropToInput(tag);
            rows.Widgets.Add(row);
        }
        _list.Widgets.Clear();
        _list.Widgets.Add(new ScrollBox { Content = rows });

        var corner = desktop.ToLocal(_field.ToGlobal(new Vector2(0, _field.Bounds.Height + 8)));
        _list.Width = _field.Bounds.Width;
        _list.Height = Math.Min(_found.Count, MostRows) * EntryHeight + EntryHeight + 28;
        desktop.ShowContextMenu(_list, corner.ToPoint());
    }

    private void Close()
    {
        if (IsOpen)
            _field.Desktop?.HideContextMenu();
    }

    private void SetTextFromDropToInput(string tag)
    {
        Close();
        _field.Text = Text[..WordStart] + tag + " ";
        _field.CursorPosition = Text.Length;
    }

    private void OnKey(Keys key)
    {
        if (!IsOpen)
            return;
        if (key is Keys.Down or Keys.Up)
        {
            _marked = Math.Clamp(_marked + (key == Keys.Down ? 1 : -1), 0, _found.Count - 1);
            Open();
        }
        else if (key == Keys.Enter && _marked >= 0)
        {
            SetTextFromDropToInput(_found[_marked]);
        }
    }
}
