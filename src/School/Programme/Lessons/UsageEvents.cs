using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Usage events of lessons and games. An additional programme has names of its own, and tells which it is.</summary>
internal static class UsageEvents
{
    public static void Report(
        this ICurrentCoreGetter<ICourse> course,
        ICurrentCoreGetter<IChild> child,
        string inMain,
        string inAdditional,
        params IReadOnlyList<(string, string)> values
    )
    {
        if (course.Value is { IsMain: false } additional)
        {
            (string, string)[] whose =
            [
                ("program_name", additional.Name),
                ("age_group", child.Value?.AgeGroup.ToString() ?? ""),
            ];
            AmplitudeService.LogEvent(inAdditional, [.. whose, .. values]);
        }
        else
        {
            AmplitudeService.LogEvent(inMain, [.. values]);
        }
    }
}
