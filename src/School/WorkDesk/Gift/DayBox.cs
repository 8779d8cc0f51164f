using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>The box of one day.</summary>
internal sealed class DayBox
{
    private const float Waiting = 0.55f;

    public DayBox(DayBonuse day, bool canTake, Action<DayBox> buttonAction)
    {
        (Award, CanTake) = (day.Reward, canTake);
        var layout = Layout.Load("DayBox");
        Content = layout.Root;
        Content.Id = $"day-{day.Day}";
        layout.Find<TextLabel>("_dayText").Text = $"День {day.Day}";
        layout.Find<TextLabel>("_awardValue").Text = $"{day.Reward}";
        layout.Find<PictureBox>("_takenMark").Visible = day.Taked;
        layout.Find<VerticalStackPanel>("Day").Opacity = canTake ? 1 : Waiting;
        layout.Find<Panel>("_todayRing").Visible = canTake;
        BoxImage = layout.Find<MovingPicture>("_boxImage");
        var button = layout.Find<PressButton>("DayButton");
        button.Enabled = !day.Taked;
        button.Click += (_, _) => buttonAction(this);
    }

    public Widget Content { get; }
    public MovingPicture BoxImage { get; }
    public int Award { get; }

    /// <summary>Today's.</summary>
    public bool CanTake { get; }
}
