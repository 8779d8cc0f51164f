using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>Says what went wrong in the room.</summary>
public sealed class RoomMessages(PopUp popUp)
{
    private const string Title = "Ошибка";

    public void Notice(string text) => popUp.Show(new(Title, text));

    /// <summary>However it is closed, the child leaves the room.</summary>
    public void Leave(string text, Action leave) =>
        popUp.Show(
            new(Title, text)
            {
                Button = "Выйти",
                OnButton = leave,
                OnClose = leave,
            }
        );

    public void Hide()
    {
        if (popUp.IsActive)
            popUp.Hide();
    }
}
