using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The main programmes side by side, youngest first. Layouts place it.</summary>
public sealed class ProgramList : RowPanel
{
    private static readonly Color[] s_colors =
    [
        Palette.GreenLip,
        Palette.BlueLip,
        Palette.VioletLip,
        Palette.OrangeLip,
    ];

    public ProgramList() => Spacing = 24;

    public void Show(IReadOnlyList<AgeGroupsProgramsData> programs, Action<AgeGroupsProgramsData> open)
    {
        Widgets.Clear();
        foreach (var (i, program) in programs.Index())
        {
            var item = Layout.Load("MainProgramItem");
            item.Root.Id = $"program-{program.Id}";
            var title = item.Find<TextLabel>("_titleText");
            title.Text = program.Name;
            title.TextColor = s_colors[i % s_colors.Length];
            foreach (var topic in program.Topics)
                item.Find<ColumnPanel>("_categoriesList")
                    .Widgets.Add(new TextLabel("calm") { Text = Short(topic.Name) });
            item.Find<PressButton>("_button").Click += (_, _) => open(program);
            Widgets.Add(item.Root);
        }
    }

    private static string? Short(string? topic) =>
        topic?.ToLowerInvariant() switch
        {
            "творчество к окружающему миру" or "творчество к сенсорике" => "Творчество",
            "сенсорное развитие" => "Сенсорика",
            _ => topic,
        };
}
