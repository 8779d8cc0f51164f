using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.WorkDesk;

/// <summary>The book on the desk: the way to what the child has learned.</summary>
public sealed class LearnedDoor : IHasContent
{
    public LearnedDoor(SwipeScreens swipeScreens)
    {
        var layout = Layout.Load("LearnedDoor");
        Content = layout.Root;
        layout.Find<PressButton>("LearnedButton").Click += (_, _) => Tapped?.Invoke();
        swipeScreens.ObjectsToHide.Add(Content);
    }

    public event Action? Tapped;

    public Widget Content { get; }
}
