using Microsoft.Xna.Framework;

namespace Zorvishek.School.WorkDesk;

/// <summary>How a test's card looks by the time of year that its title names.</summary>
/// <param name="Name">The beginning of the words by which a title names it.</param>
/// <param name="Icon">Of <c>assets/pictures</c>.</param>
/// <param name="Body">The ground behind the picture.</param>
public sealed record CompletedTestSeason(string Name, string Icon, Color Body)
{
    private static readonly CompletedTestSeason[] s_all =
    [
        new("Осен", "learned/autumn", new Color(0xFF, 0xE3, 0xA6)),
        new("Зим", "learned/winter", new Color(0xBF, 0xE6, 0xFF)),
        new("Вес", "learned/spring", new Color(0xCD, 0xEF, 0xB4)),
        new("Лет", "learned/summer", new Color(0xFF, 0xD3, 0xDC)),
    ];

    /// <summary>All that the title names; a title without any has the season in which school begins.</summary>
    public static IEnumerable<CompletedTestSeason> Of(string? title) =>
        s_all.Where(season => title?.Contains(season.Name) == true).DefaultIfEmpty(s_all[0]);
}
