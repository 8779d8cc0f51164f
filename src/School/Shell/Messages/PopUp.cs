using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>The program's one message. A new one takes the place of the old.</summary>
public sealed class PopUp(PopUpPanel panel) : IPopUp
{
    /// <summary>Until 0.1 s after closing, so that the tap that closed it does nothing else.</summary>
    public bool IsActive => panel.IsActive;

    public void Show(PopUpMessage message) => panel.LoadPopUp(message);

    /// <summary>Closes it without an answer.</summary>
    public void Hide() => panel.ClosePopup();
}
