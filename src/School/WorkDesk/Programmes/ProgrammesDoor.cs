using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.WorkDesk;

/// <summary>The way to the additional programmes. A badge counts those in which the child has not played yet.</summary>
public sealed class ProgrammesDoor : IHasContent
{
    private readonly Widget _badge;
    private readonly TextLabel _count;

    public ProgrammesDoor(SwipeScreens swipeScreens)
    {
        var layout = Layout.Load("ProgrammesDoor");
        Content = layout.Root;
        _badge = layout.Find<Panel>("additionalProgCountParent");
        _count = layout.Find<TextLabel>("additionalProgCountText");
        layout.Find<PressButton>("Go_To_Additional_Course_Button").Click += (_, _) => Tapped?.Invoke();
        swipeScreens.ObjectsToHide.Add(Content);
        NotViewed = 0;
    }

    public event Action? Tapped;

    public Widget Content { get; }

    public int NotViewed
    {
        get;
        set
        {
            field = value;
            _count.Text = $"{value}";
            _badge.Visible = value > 0;
        }
    }
}
