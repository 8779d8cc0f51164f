using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <param name="Icon">A name in <c>assets/pictures</c>.</param>
public sealed record CategoryData(string Name, LessonType Type, string Icon, bool IsSeasonal = false);

/// <summary>The subjects as lists and tabs show them. The first one stands in for a subject that is missing here.</summary>
public sealed class CategoriesSoConfig
{
    public static IReadOnlyList<LessonType> CategoryTypes { get; } = Enum.GetValues<LessonType>();

    public IReadOnlyList<CategoryData> CategoryItems { get; init; } =
    [.. CategoryTypes.Select(type => new CategoryData(type.GetDescription(), type, SubjectPictures.Of(type)))];

    public CategoryData Get(LessonType type) => Find(type) ?? CategoryItems[0];

    public bool GetSeasonalStatus(LessonType type)
    {
        if (Find(type) is { } category)
            return category.IsSeasonal;
        Logger.LogError($"Не найден конфиг для LessonType: {type}");
        return false;
    }

    private CategoryData? Find(LessonType type) => CategoryItems.FirstOrDefault(category => category.Type == type);
}
