using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>
/// A window beside the menu and below the header. Its layout describes the page alone; a button called "SaveButton"
/// goes up into the header.
/// </summary>
public abstract class EditorPage : WindowBase, IBaseView
{
    private const int Gap = 24;

    protected EditorPage(SceneLife life, string layout)
        : base(life, layout)
    {
        Content.Margin = new Thickness(EditorFrame.SideWidth, 0, 0, 0);
        Content.Padding = new Thickness(Gap, EditorFrame.HeaderHeight + 16, Gap, Gap);
        if (Content.FindChildById("SaveButton") is not PressButton save)
            return;
        save.HorizontalAlignment = HorizontalAlignment.Right;
        save.Top = 8 - Content.Padding.Top;
        save.MinWidth = 220;
        SaveButton = save;
    }

    protected PressButton? SaveButton { get; }

    public virtual void Open() => SetActive(true);

    public virtual void Cancel() => SetActive(false);

    public void SetActive(bool state)
    {
        if (state)
            ShowSelf();
        else
            LeavePanel();
    }
}
