using System.Globalization;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// What a child reads where the road has no lesson for it: the day on which it goes on, if the school has planned one,
/// and after the whole programme the way to the next.
/// </summary>
public sealed class RoadEnd(
    ICurrentCoreGetter<IChild> currentChild,
    SuitablePrograms programs,
    Scenes scenes,
    INetwork network,
    IPopUp popUp,
    TimeProvider time
) : IRoadEnd
{
    public void Show()
    {
        if (currentChild.Value is not { } child)
            return;

        var opens = DateTimeConverter.ConvertToDateTime(child.NextMounthDate);
        if (opens > time.GetLocalNow().DateTime)
        {
            var date = opens.ToString("dd.MM.yyyy", CultureInfo.InvariantCulture);
            popUp.Show(new("Заблокированный урок", $"Этот урок станет доступным с {date}."));
        }
        else if (child.GetMainCourse()?.IsFinished() != true)
        {
            popUp.Show(new("Закрыто", "Здесь пока нет урока.") { Phrase = AudioDictors.Modal_2 });
        }
        else if (programs.Next(child) is { } next)
        {
            popUp.Show(
                new("Все уроки пройдены!", $"Молодец! Попроси родителей открыть следующую программу:\n{next.Name}.")
                {
                    Phrase = AudioDictors.Modal_4,
                    ShowRabbit = true,
                    Button = "Для родителей",
                    Color = ButtonColor.orange,
                    OnButton = LeadParents,
                    Additional = new("ОК"),
                }
            );
        }
        else
        {
            popUp.Show(new("Все уроки пройдены!", "Молодец! Фильмы и игры ждут тебя в книге.") { ShowRabbit = true });
        }
    }

    private void LeadParents()
    {
        if (network.IsAvailable)
            scenes.All[0].Get<CheckProfileAccessPopup>().OpenToChangeProgramme();
        else
            popUp.ShowNoNetwork();
    }
}
