using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Nobody registers without the agreement.</summary>
public sealed class AgreeLicenseWindowPopup : WindowBase
{
    public AgreeLicenseWindowPopup(SceneLife life, Lazy<LicenseViewState> license)
        : base(life, layout: "AgreeLicense")
    {
        Find<PressButton>("ReadButton").Click += (_, _) => SwitchPanel(license.Value);
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }
}
