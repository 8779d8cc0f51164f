using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Asks whether the thing that is being placed shall leave the room.</summary>
public sealed class RemoveRoomItemPopup(
    IPopUp popUp,
    IRoomManipulator manipulator,
    RoomPurchases purchases,
    IChannelDictor dictor
)
{
    public void OpenPopup()
    {
        dictor.Play(AudioDictors.Modal_12, breakCurrentDictor: false);
        popUp.Show(
            new(
                "Убрать из комнаты?",
                purchases.IsBuying
                    ? "Вещь вернётся в магазин, а билетики останутся у тебя."
                    : "Вещь останется твоей, и её можно будет вернуть."
            )
            {
                Button = "Оставить",
                OnButton = dictor.Stop,
                Additional = new("Убрать", ButtonColor.orange, Remove),
            }
        );
    }

    private void Remove()
    {
        dictor.Stop();
        if (purchases.IsBuying)
        {
            purchases.Drop();
            return;
        }
        if (manipulator.GetTarget()?.GetPrototype() is not { } kind)
            return;
        AmplitudeService.LogEvent(
            "Delete_Thing",
            ("category", ((RoomObjectMainCategory)kind.Category).ToString()),
            ("thing", kind.Name ?? "")
        );
        manipulator.CancelManipulation(justRemove: true);
    }
}
