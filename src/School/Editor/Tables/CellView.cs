/*
 * Fills the widgets of a table row with the values of their columns. Of chooses an adapter by the
 * widget's type when the row is built; for each record, TableRowView then calls Forget on all
 * cells of the row before it calls UpdateView on them. Rows are used again for other records, so
 * the cells with actions subscribe to their widget once and look up the current record's data when
 * the event comes.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Editor;

/// <summary>Shows a column's value in one widget of a row, and nothing of what the row showed before.</summary>
internal abstract class CellView
{
    public abstract void UpdateView(object? value);

    /// <summary>The row is about to show another record. Until then nothing that is done here concerns any.</summary>
    public virtual void Forget() { }

    /// <summary>
    /// The first match wins: a widget of one of the upper types is filled as such even if it is an
    /// ITableCell as well. An unsuitable widget throws while the row is built, before any value is
    /// shown.
    /// </summary>
    public static CellView Of(Widget widget) =>
        widget switch
        {
            PictureBox picture => new ImageCell(picture),
            PressButton button => new ButtonCell(button),
            InputBox field => new InputCell(field),
            CheckButton toggle => new ToggleCell(toggle),
            TextLabel label => new TextCell(label),
            ITableCell own => new OwnCell(own),
            _ => throw new LayoutException($"A table can't fill '{widget.Id}': {widget.GetType().Name}."),
        };

    private sealed class OwnCell(ITableCell widget) : CellView
    {
        public override void UpdateView(object? value) => widget.UpdateView(value);
    }

    /// <summary>
    /// A picture 64 wide and 32 high gives "64X32"; null gives an empty text, so the former row's
    /// text does not stay.
    /// </summary>
    private sealed class TextCell(TextLabel label) : CellView
    {
        /// <summary>A picture stands for its size here.</summary>
        public override void UpdateView(object? value) =>
            label.Text = value is Picture picture ? $"{picture.Width}X{picture.Height}" : value?.ToString() ?? "";
    }

    /// <summary>A text is the name of one of the program's own pictures.</summary>
    private sealed class ImageCell(PictureBox box) : CellView
    {
        /// <summary>
        /// The layout's own picture name, read before the first fill overwrites it. It returns
        /// whenever the value is not a text.
        /// </summary>
        private readonly string? _source = box.Source;

        public override void UpdateView(object? value) =>
            (box.Picture, box.Source) = (value as Picture, value as string ?? _source);
    }

    private sealed class ButtonCell : CellView
    {
        private readonly PressButton _button;
        private readonly string? _caption;
        private ButtonData? _data;

        public ButtonCell(PressButton button)
        {
            _button = button;
            _caption = button.Text;
            // Reads _data at the click, so a refill needs no new subscription, and after Forget a
            // click does nothing.
            button.Click += (_, _) => _data?.BtnAction?.Invoke();
        }

        public override void Forget() => _data = null;

        public override void UpdateView(object? value)
        {
            _data = value as ButtonData;
            // A picture goes before a text: with both, the text is not shown. Without either, the
            // layout's caption returns if there is one.
            if (_data?.BtnImage is { } picture)
                _button.Content = new PictureBox { Picture = picture };
            else if (_caption is not null || _data?.BtnText is { Length: > 0 })
                _button.Text = _data?.BtnText is { Length: > 0 } text ? text : _caption;
        }
    }

    private sealed class InputCell : CellView
    {
        private readonly InputBox _field;
        private InputFieldData? _data;

        public InputCell(InputBox field)
        {
            _field = field;
            field.EditEnded += (_, _) => _data?.FieldAction?.Invoke(field.Text);
        }

        public override void Forget() => _data = null;

        public override void UpdateView(object? value)
        {
            var data = value as InputFieldData;
            _field.Text = data?.FieldText ?? "";
            // Set after the text. Forget has emptied it before, so an edit that ends through the
            // change of text is not reported to the new record.
            _data = data;
        }
    }

    private sealed class ToggleCell : CellView
    {
        private readonly CheckButton _toggle;
        private ToggleData? _data;

        public ToggleCell(CheckButton toggle)
        {
            _toggle = toggle;
            toggle.Click += (_, _) => _data?.FieldAction?.Invoke(toggle.IsChecked);
        }

        public override void Forget() => _data = null;

        public override void UpdateView(object? value)
        {
            _data = value as ToggleData;
            // Null or a value of another type leaves the toggle unchecked.
            _toggle.IsChecked = _data?.Flag == true;
        }
    }
}
