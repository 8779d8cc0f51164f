using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Asks whether the thing that is being placed shall leave the room.</summary>
public sealed class RemoveRoomItemPopup(IPopUp popUp, IRoomManipulator manipulator, RoomPurchases purchases)
{
    public void OpenPopup() =>
        popUp.Show(
            new(
                "Убрать из комнаты?",
                purchases.IsBuying
                    ? "Вещь вернётся в магазин, а билетики останутся у тебя."
                    : "Вещь останется твоей, и её можно будет вернуть."
            )
            {
                Button = "Оставить",
                Additional = new("Убрать", ButtonColor.orange, Remove),
                Phrase = AudioDictors.Modal_12,
            }
        );

    private void Remove()
    {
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
