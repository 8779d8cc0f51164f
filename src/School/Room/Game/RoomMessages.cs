using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>Says what went wrong in the room, and aloud whether to try again or to fetch somebody.</summary>
public sealed class RoomMessages(PopUp popUp)
{
    private const string Title = "Ошибка";

    public void Notice(string text, AudioDictors phrase = AudioDictors.Modal_1) =>
        popUp.Show(new(Title, text) { Phrase = phrase });

    /// <summary>However it is closed, the child leaves the room.</summary>
    public void Leave(string text, Action leave, AudioDictors phrase = AudioDictors.Modal_1) =>
        popUp.Show(
            new(Title, text)
            {
                Button = "Выйти",
                OnButton = leave,
                OnClose = leave,
                Phrase = phrase,
            }
        );

    public void Hide()
    {
        if (popUp.IsActive)
            popUp.Hide();
    }
}
