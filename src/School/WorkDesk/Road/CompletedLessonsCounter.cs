using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>After some completed lessons the parents' area asks how they like the program.</summary>
public sealed class CompletedLessonsCounter(ISettings settings, ICurrentCoreGetter<IUser> currentUserHolder)
{
    private const int AskEvery = 3;

    public void Count()
    {
        if (currentUserHolder.Value is not { Marked: false } user)
            return;

        var key = $"CompletedLessons_{user.ID}";
        var before = settings.GetInt(key);
        if (before == 0 || (before + 1) % AskEvery == 0)
            settings.Set($"NeedShowRateApp_{user.ID}", 1);
        settings.Set(key, before + 1);
    }
}
