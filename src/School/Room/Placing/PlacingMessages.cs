/*
 * Tells the child through a pop-up with a spoken phrase why placing failed. Refuse composes its
 * text from the reasons and from whether the thing is new, while the other two messages are fixed.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Says kindly, and aloud, why a thing does not stay where it was put.</summary>
public sealed class PlacingMessages(IPopUp popUp, IChannelUI_Effects effects)
{
    private const string Title = "Ошибка";

    public void Refuse(IRoomObject thing, RoomBlockFlags reasons, bool isNew)
    {
        // Curtains are passed over in silence here; NoWindow has the words for them.
        if (thing.Is(RoomObjectSubCategory.VariousCurtain))
            return;
        // The wall goes first: if other reasons are set too, only the wall is named. The remaining
        // two texts share a phrase, so an overlap says Modal_7 for a new thing and Modal_8 for a
        // moved one.
        var (why, phrase) = reasons.HasFlag(RoomBlockFlags.RequiresWall)
            ? ("Этот предмет должен быть установлен на стену.", isNew ? AudioDictors.Modal_10 : AudioDictors.Modal_9)
            : (
                reasons.HasFlag(RoomBlockFlags.RequiresNonTransparent)
                    ? "Часть другого предмета мешает установке."
                    : "Предмет пересекается с другим предметом.",
                isNew ? AudioDictors.Modal_7 : AudioDictors.Modal_8
            );
        // Only reports the return; nothing is moved here.
        var where = isNew ? "Предмет возвращён в магазин." : "Предмет возвращён на старое место.";
        popUp.Show(new(Title, $"{why} {where}") { Phrase = phrase });
        effects.Play(UI_Effects.General_13_13);
    }

    public void NothingToPlace() =>
        popUp.Show(
            new(Title, "Не удалось завершить установку предмета, попробуйте еще раз!") { Phrase = AudioDictors.Modal_1 }
        );

    public void NoWindow() =>
        popUp.Show(
            new(
                "Установите окно",
                "Сначала нужно установить окно, на которое ты хочешь повесить эту занавеску. А если ты хочешь заменить занавеску на установленном окне, то сначала удали её из комнаты."
            )
            {
                Phrase = AudioDictors.Modal_20,
            }
        );
}
