using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Editor;

/// <param name="Target">What the cell stands for.</param>
public sealed record GridCellData(string Name, object? Target = null);

/// <summary>A page that offers a choice. All share this one, and each says anew who hears of the choice.</summary>
public sealed class ContentGridPanel(SceneLife life) : EditorPage(life, "ContentGrid")
{
    private VerticalStackPanel Cells => Find<VerticalStackPanel>("_cells");

    public override void Open() => SetActive(true);

    public void Show(IEnumerable<GridCellData> cells, Action<GridCellData> onSelect)
    {
        Cells.Widgets.Clear();
        foreach (var cell in cells)
        {
            var button = new PressButton("staff-choice")
            {
                Id = cell.Name,
                HorizontalAlignment = HorizontalAlignment.Stretch,
                Content = new TextLabel
                {
                    Text = cell.Name,
                    TextAlign = FontStashSharp.RichText.TextHorizontalAlignment.Center,
                    HorizontalAlignment = HorizontalAlignment.Center,
                    VerticalAlignment = VerticalAlignment.Center,
                },
            };
            button.Click += (_, _) => onSelect(cell);
            Cells.Widgets.Add(button);
        }
        SetActive(true);
    }
}
