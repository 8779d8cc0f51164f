/*
 * Makes an item for each programme and lays the items in rows. Show builds them anew and keeps
 * them in _items, while a change of InRow only spreads the same items over new rows, with their
 * texts and handlers intact. The order is that of the given list, as nothing is sorted here.
 */
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The main programmes side by side, youngest first. Layouts place it.</summary>
public sealed class ProgramList : ColumnPanel
{
    private static readonly Color[] s_colors =
    [
        Palette.GreenLip,
        Palette.BlueLip,
        Palette.VioletLip,
        Palette.OrangeLip,
    ];

    private readonly List<Widget> _items = [];

    public ProgramList() => Spacing = 24;

    /// <summary>How many stand in a row.</summary>
    public int InRow
    {
        get;
        // The value must be at least 1, since LayRows hands it to Chunk, which throws for less.
        set
        {
            if (field == value)
                return;
            field = value;
            LayRows();
        }
    } = 4;

    public void Show(IReadOnlyList<AgeGroupsProgramsData> programs, Action<AgeGroupsProgramsData> open)
    {
        _items.Clear();
        foreach (var (i, program) in programs.Index())
        {
            var item = Layout.Load("MainProgramItem");
            item.Root.Id = $"program-{program.Id}";
            var title = item.Find<TextLabel>("_titleText");
            title.Text = program.Name;
            // The colours begin again after the fourth item: index 4 gets the first one.
            title.TextColor = s_colors[i % s_colors.Length];
            foreach (var topic in program.Topics)
                item.Find<ColumnPanel>("_categoriesList")
                    .Widgets.Add(new TextLabel("calm") { Text = Short(topic.Name) });
            item.Find<PressButton>("_button").Click += (_, _) => open(program);
            _items.Add(item.Root);
        }
        LayRows();
    }

    private void LayRows()
    {
        // The old rows let go of the items first, because the same widgets go into new rows below.
        foreach (var row in Widgets.OfType<RowPanel>())
            row.Widgets.Clear();
        Widgets.Clear();
        // The last row may be shorter: six items with InRow 4 make rows of 4 and 2.
        foreach (var items in _items.Chunk(InRow))
        {
            var row = new RowPanel { Spacing = Spacing };
            foreach (var item in items)
                row.Widgets.Add(item);
            Widgets.Add(row);
        }
    }

    /// <summary>
    /// Lower case serves only for comparing; a topic without a short form comes back as it was
    /// written, and null stays null.
    /// </summary>
    private static string? Short(string? topic) =>
        topic?.ToLowerInvariant() switch
        {
            "творчество к окружающему миру" or "творчество к сенсорике" => "Творчество",
            "сенсорное развитие" => "Сенсорика",
            _ => topic,
        };
}
