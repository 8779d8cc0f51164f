using System.Text.Json.Serialization;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

public sealed class WeekLocalData : LocalIdData
{
    private const int MaxLessonsInWeek = 6;

    /// <summary>Every lesson of the week opens from the device.</summary>
    [JsonInclude]
    public bool IsPreloaded { get; private set; }

    /// <summary>So do the videos.</summary>
    [JsonInclude]
    public bool IsOffline { get; private set; }
    public LessonsLocalData LessonsLocalData { get; init; } = new();

    protected override string LocalName => $"Week{Id}";
    protected override IEnumerable<LocalDirectoryData> Content => [LessonsLocalData];

    /// <summary>A week of another number of lessons is never preloaded.</summary>
    /// <exception cref="InvalidOperationException">One of its lessons is not.</exception>
    public void SetPreloaded(bool isPreloaded)
    {
        if (isPreloaded && LessonsLocalData.Lessons.Exists(lesson => !lesson.IsPreloaded))
            throw new InvalidOperationException($"Week {Id} has lessons that are not preloaded.");

        var isFull = LessonsLocalData.Lessons.Count == MaxLessonsInWeek;
        IsPreloaded = isPreloaded && isFull;
        if (isFull)
            Logger.Log($"Week {Id} {nameof(IsPreloaded)} changed on {IsPreloaded}");
    }

    /// <exception cref="InvalidOperationException">One of its lessons is not offline.</exception>
    public void SetOffline(bool isOffline)
    {
        if (isOffline && LessonsLocalData.Lessons.Exists(lesson => !lesson.IsOffline))
            throw new InvalidOperationException($"Week {Id} has lessons that are not offline.");

        IsOffline = isOffline;
        Logger.Log($"Week {Id} {nameof(IsOffline)} changed on {IsOffline}");
    }

    public bool HaveOfflineLessons() => LessonsLocalData.Lessons.Exists(lesson => lesson.IsOffline);

    public void DeleteOffline()
    {
        LessonsLocalData.Lessons.ForEach(lesson => lesson.TryDeleteOffline());
        SetOffline(false);
    }

    /// <summary>The programme may have changed since the week came to the device.</summary>
    public void Compare(WeekLessons week)
    {
        var ids = week.OfType<ILesson>().Select(lesson => lesson.ID).ToHashSet();
        var gone = LessonsLocalData.Lessons.FindAll(lesson => !ids.Contains(lesson.Id));
        foreach (var lesson in gone)
        {
            LessonsLocalData.Lessons.Remove(lesson);
            lesson.DeleteFolder();
        }
        if (IsPreloaded && !ids.SetEquals(LessonsLocalData.Lessons.Select(lesson => lesson.Id)))
            SetPreloaded(false);
    }
}

public sealed class LessonsLocalData : LocalDirectoryData
{
    public List<LessonLocalData> Lessons { get; init; } = [];

    protected override string LocalName => "Lessons";
    protected override IEnumerable<LocalDirectoryData> Content => Lessons;

    public LessonLocalData Get(ILesson lesson)
    {
        var local = Lessons.Find(l => l.Id == lesson.ID) ?? Add(Lessons, new() { Id = lesson.ID });
        local.TryMerge(lesson);
        return local;
    }
}
