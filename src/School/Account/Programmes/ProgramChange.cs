/*
 * Begin leads the wish for another programme to one window. A child who has used up the changes
 * gets the support's form; for others the programmes are loaded if missing, and Recommend opens
 * the recommendation or a notice that none suits. Nothing is changed here:
 * ProgramChooserDetailedViewState asks the school for that later.
 */
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A parent wants another programme for a child: with a recommendation first, and twice at the most where the school counts it.</summary>
public sealed class ProgramChange(
    AgeGroupsLoader ageGroups,
    ProgramRecomendedPopup programRecomended,
    SupportErrorPopup supportError,
    SuitablePrograms programs,
    IPopUp popUp
)
{
    private const int MostChanges = 2;

    public async Task Begin(IChild child, CancellationToken cancel)
    {
        // Checked before loading, so this answer does not depend on the network.
        if (child.AgeGroupCountChange >= MostChanges)
            supportError.OpenErrorPopup(
                "Вы уже дважды изменяли программу обучения для этого ученика.\n"
                    + "Если Вы хотите сделать это снова - пожалуйста, обратитесь в техническую поддержку.",
                new()
                {
                    MessageSubject = "Изменение программы",
                    SupportMessage = "Здравствуйте! Хочу поменять программу для своего ребенка.",
                }
            );
        else if (await ageGroups.LoadIfMissing(cancel))
            Recommend(child);
        else
            popUp.ShowNoNetwork();
    }

    private void Recommend(IChild child)
    {
        // Ages under 3 and over 5 get the first and the last programme, so null means an empty
        // list or, from 3 to 5, no programme that ends or starts at that age.
        if (programs.For(child) is { } program)
            programRecomended.OpenPopup(ChildAge.InWords(programs.AgeOf(child)), program);
        else
            popUp.Show(
                new(
                    "Закрыто",
                    "Наша программа обучения предназначена для детей 2-7 лет.\n Пожалуйста, выберите соответствующую дату "
                        + "рождения ученика."
                )
            );
    }
}
