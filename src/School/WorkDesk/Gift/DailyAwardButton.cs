using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.WorkDesk;

/// <summary>The gift on the desk, while there is one to take.</summary>
public sealed class DailyAwardButton : IHasContent
{
    private readonly PressButton _button;

    public DailyAwardButton(SceneLife life, WidgetMotions motions, SwipeScreens swipeScreens)
    {
        var layout = Layout.Load("DailyAwardButton");
        Content = layout.Root;
        _button = layout.Find<PressButton>("TakeAwardButton");
        _button.Click += (_, _) => Tapped?.Invoke();
        swipeScreens.ObjectsToHide.Add(Content);
        var gift = layout.Find<MovingPicture>("chestRect");
        life.Run(ended => motions.Bob(gift, ended));
    }

    public event Action? Tapped;

    public Widget Content { get; }

    public bool IsOffered
    {
        get => _button.Visible;
        set => _button.Visible = value;
    }
}
