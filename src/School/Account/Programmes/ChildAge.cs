/*
 * Counts a child's age in whole years, puts it into Russian words and picks a programme by it.
 */
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

public static class ChildAge
{
    private static readonly string[] s_years = ["год", "года", "лет"];

    /// <summary>
    /// A year is taken off until this year's birthday has come: born 10 June 2020, a child is 2024
    /// - 2020 - 1 = 3 on 9 June 2024, and 4 a day later.
    /// </summary>
    public static int On(DateOnly today, DateOnly birthday) =>
        today.Year - birthday.Year - (today < birthday.AddYears(today.Year - birthday.Year) ? 1 : 0);

    public static string InWords(int age) => $"{age} {NumericalCaseDefinition.GetCase(age, s_years)}";

    /// <summary>The programme that suits an age. None while the programmes are not known.</summary>
    public static AgeGroupsProgramsData? ProgramFor(int age, IReadOnlyList<AgeGroupsProgramsData> programs) =>
        age switch
        {
            < 3 => programs.FirstOrDefault(),
            > 5 => programs.LastOrDefault(),
            _ => programs.FirstOrDefault(program => program.FinalAge == age)
                ?? programs.FirstOrDefault(program => program.StartingAge == age),
        };
}
