using Zorvishek.Engine.Forms;

namespace Zorvishek.School.WorkDesk;

internal static class StarRow
{
    private const int Most = 5;

    /// <summary>Fills the row with earned stars and places for more.</summary>
    public static void ShowStars(this RowPanel row, int earned, int size)
    {
        row.Widgets.Clear();
        for (var i = 0; i < Most; i++)
            row.Widgets.Add(new PictureBox { Source = i < earned ? "star-full" : "star-empty", Width = size });
    }
}
