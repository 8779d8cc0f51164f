/*
 * Fills a table page with 5000 made-up records. The constructor defines the columns, connects
 * filters and row selection and adds the rows; Open hands the finished table to the view and then
 * shows the page.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Editor;

namespace Zorvishek.School;

public sealed class TryOutRecord
{
    public required int Week { get; init; }
    public required string Name { get; init; }
    public string Price { get; set; } = "";
    public bool IsSeen { get; set; }
}

/// <summary>More rows than anybody will read, with every kind of cell.</summary>
public sealed class TryOutTable : EditorPage
{
    private static readonly string[] s_names =
    [
        "Деревенский двор",
        "Кто живёт в лесу",
        "Что растёт на грядке",
        "Ёжик и его друзья",
        "Какая бывает погода",
        "Перелётные и зимующие птицы",
    ];

    private readonly TableView _view;
    private readonly Table<TryOutRecord> _table;

    public TryOutTable(SceneLife life)
        : base(life, "TryOutTable")
    {
        var clicked = Find<TextLabel>("_clicked");
        _view = Find<TableView>("_lessons");
        // One function for each column, in column order. The input and toggle cells write back
        // into the record, which is why Price and IsSeen have setters while Week and Name do not.
        _table = new(
            record => record.Week,
            record => record.Name,
            record => new InputFieldData(record.Price, text => record.Price = text),
            record => new ButtonData(BtnAction: () => clicked.Text = $"Кнопка: {record.Name}"),
            record => new ToggleData(record.IsSeen, isSeen => record.IsSeen = isSeen)
        );
        _view.UseFilters(Find<FilterFieldView>("_week"), Find<FilterFieldView>("_name"));
        _view.SelectRowAction += row =>
        {
            _view.Choose(row);
            clicked.Text = _table.GetMainCell(row)?.Name;
        };
        // The number after the name keeps names unique: i = 7 gives week 8 and "Кто живёт в лесу
        // 2", from 7 % 6 = 1 and 7 / 6 + 1 = 2.
        for (var i = 0; i < 5000; i++)
            _table.AddRow(new() { Week = i + 1, Name = $"{s_names[i % s_names.Length]} {i / s_names.Length + 1}" });
    }

    public override void Open()
    {
        _view.SetTable(_table);
        SetActive(true);
    }
}
