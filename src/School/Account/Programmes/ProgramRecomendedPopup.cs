/*
 * Writes the child's age and the recommended programme into a text and shows it; which programme
 * suits is decided by the caller. Confirming switches to the page with the programmes to choose
 * from, closing only leaves the window.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Tells which programme suits the child's age, before the parent chooses.</summary>
public sealed class ProgramRecomendedPopup : WindowBase
{
    /// <summary>
    /// The keys are Ids of programmes. The first has no easier neighbour and the last no harder
    /// one, so their texts name one direction only, the middle ones both.
    /// </summary>
    private static readonly Dictionary<int, (string Age, string Others)> s_programs = new()
    {
        [1] = ("2-3 лет", "более\nсложная программа"),
        [2] = ("3-4 лет", "более простая или\nболее сложная программа"),
        [3] = ("4-5 лет", "более простая или\nболее сложная программа"),
        [4] = ("5-7 лет", "более простая\nпрограмма"),
    };

    public ProgramRecomendedPopup(SceneLife life, ProgramChooserViewState programChooser)
        : base(life, layout: "ProgramRecomended")
    {
        Find<PressButton>("ConfirmButton").Click += (_, _) => SwitchPanel(programChooser);
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    /// <param name="age">The child's, in words: "5 лет".</param>
    public void OpenPopup(string age, AgeGroupsProgramsData ageGroup)
    {
        // Only Ids 1 to 4 have a text; for another one the label is not touched.
        if (s_programs.TryGetValue(ageGroup.Id, out var program))
            Find<TextLabel>("MainText").Text =
                $"Уважаемый родитель!\nВашему ребёнку {age}. Мы рекомендуем\nдля него Программу №{ageGroup.Id},\n"
                + $"она предназначена для детей {program.Age}.\nЕсли Вы считаете, что Вам лучше подойдёт {program.Others}, "
                + "Вы можете выбрать другую.\n\nВпоследствии Вы также сможете изменить программу.";
        ShowSelf();
    }
}
