namespace Zorvishek.School.Shell;

/// <summary>Russian words after a number: 1 задание, 2 задания, 5 заданий.</summary>
public static class NumericalCaseDefinition
{
    /// <param name="cases">The word after 1, after 2 and after 5.</param>
    public static string GetCase(int number, IReadOnlyList<string> cases) =>
        Math.Abs(number % 100) is >= 10 and <= 19
            ? cases[2]
            : Math.Abs(number % 10) switch
            {
                1 => cases[0],
                2 or 3 or 4 => cases[1],
                _ => cases[2],
            };
}
