using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>One subject in a row of tabs. Children know it by its picture; the chosen one says its name, too.</summary>
public sealed class CategoryItem
{
    private readonly IReadOnlyList<CategoryItem> _row;
    private readonly PressButton _button;
    private readonly TextLabel _name;

    /// <param name="row">All tabs of the row; this one joins them.</param>
    public CategoryItem(CategoryData data, List<CategoryItem> row)
    {
        row.Add(this);
        _row = row;
        (CategoryName, LessonType) = (data.Name, data.Type);
        _name = new TextLabel
        {
            Text = data.Name,
            Size = 32,
            VerticalAlignment = VerticalAlignment.Center,
        };
        var content = new RowPanel
        {
            Spacing = 16,
            HorizontalAlignment = HorizontalAlignment.Center,
            VerticalAlignment = VerticalAlignment.Center,
        };
        content.Widgets.Add(new PictureBox { Source = data.Icon, Width = 72 });
        content.Widgets.Add(_name);
        _button = new PressButton("white") { Id = $"subject-{data.Type}", Content = content };
        _button.Click += (_, _) => Select();
    }

    public Widget Content => _button;
    public string CategoryName { get; }
    public LessonType LessonType { get; }
    public bool IsCurrent { get; private set; }
    public Action<LessonType>? OnSelect { get; set; }

    public void Select()
    {
        OnSelect?.Invoke(LessonType);
        foreach (var item in _row)
            item.Highlight(item == this);
    }

    private void Highlight(bool isCurrent)
    {
        IsCurrent = isCurrent;
        _name.Visible = isCurrent;
        _button.SetStyle(isCurrent ? "violet" : "white");
    }
}
