using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>A field for tags: words while somebody types, small plates at rest.</summary>
public sealed class TagsInputField : TextFieldView
{
    private readonly RowPanel _chips = new() { Spacing = 8, Margin = new Thickness(10, 0) };
    private readonly TagsDropDown _suggestions;
    private TagsHandler? _tags;

    public TagsInputField()
    {
        _suggestions = new TagsDropDown(TextInput);
        TextInput.ValueChanging += (_, change) =>
        {
            if (!FiltersHandler.Validate(change.NewValue ?? "", allowWhiteSpace: true))
                change.NewValue = change.OldValue;
        };
        TextInput.TextChanged += (_, _) => ShowChips();
        TextInput.KeyboardFocusChanged += (_, _) => ShowChips();
        TextInput.EditEnded += (_, _) => OnEdited();
        _chips.TouchDown += (_, _) => TextInput.TypeOn();

        var place = Widgets.IndexOf(TextInput);
        Widgets.RemoveAt(place);
        var field = new Panel();
        field.Widgets.Add(TextInput);
        field.Widgets.Add(_chips);
        Widgets.Insert(place, field);
    }

    /// <summary>Editing has ended, with these tags; none when they could not be checked.</summary>
    public event Action<IReadOnlyList<string>?>? TagsEntered;

    /// <summary>Off: only tags that the server knows are taken.</summary>
    public bool AllowNewTags { get; set; }

    public List<string> Tags => TagsHandler.ParseTagsToList(TextInput.Text);

    public void Construct(TagsHandler tags)
    {
        _tags = tags;
        _suggestions.TagsList = () => tags.AllTags;
    }

    /// <summary>Shows tags without telling anybody.</summary>
    public void Reset(IEnumerable<string>? tags = null)
    {
        TextInput.Text = TagsHandler.ParseTagsToString(tags);
        ShowChips();
    }

    private void OnEdited()
    {
        List<string>? tags = Tags;
        if (!AllowNewTags)
            tags = _tags!.ValidateTags(tags);
        if (tags is not null) // what can't be checked stays as it was typed: it may be a record's own
            Reset(tags);
        TagsEntered?.Invoke(tags);
    }

    private void ShowChips()
    {
        var tags = TextInput.IsKeyboardFocused ? [] : Tags;
        _chips.Widgets.Clear();
        foreach (var tag in tags)
        {
            var plate = Theme.Current.PlateStyles["calm-chip"];
            var chip = new Panel
            {
                Id = "Chip",
                Background = plate.Background,
                Padding = plate.Padding,
                VerticalAlignment = VerticalAlignment.Center,
            };
            chip.Widgets.Add(new TextLabel("staff-chip") { Text = tag });
            _chips.Widgets.Add(chip);
        }
        TextInput.TextColor = tags.Count > 0 ? Microsoft.Xna.Framework.Color.Transparent : Palette.Ink;
    }
}
