using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>An earlier game of the lesson comes first; leads there.</summary>
public sealed class LockedGamePopup : WindowBase
{
    private readonly IChannelDictor _dictor;
    private Action? _confirmAction;

    public LockedGamePopup(SceneLife life, IChannelDictor dictor)
        : base(life, layout: "LockedGame")
    {
        _dictor = dictor;
        LeaveOnAppPause = true;
        Find<PressButton>("ConfirmButton").Click += (_, _) =>
        {
            LeavePanel();
            _confirmAction?.Invoke();
        };
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    public void OpenLockedGamePopup(Action onClickAction)
    {
        _confirmAction = onClickAction;
        ShowSelf();
        _dictor.Play(AudioDictors.Modal_Locked_Game, breakCurrentDictor: true);
    }
}
