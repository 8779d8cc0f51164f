using Myra.Graphics2D.UI;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>A window with one panel, which stands beside the rabbit.</summary>
public abstract class SignInWindow : WindowBase
{
    protected SignInWindow(SceneLife life, SignInLand land, string layout)
        : base(life, layout) => land.Add(Find<Panel>("_panel"));
}
