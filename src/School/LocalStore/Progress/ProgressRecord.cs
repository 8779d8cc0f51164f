using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>One fact about what a child has done, and whether the server knows it.</summary>
public abstract class ProgressRecord
{
    /// <summary>The lesson's id; a played game has its own.</summary>
    public int ID;
    public bool Synchronized;
    public int WeekNum;

    /// <summary>The lesson's place in its week, from 0.</summary>
    public int LessonIndex;

    /// <summary>Sent since the last course was asked for, which may not tell of it.</summary>
    [NotStored]
    public bool IsNews;

    protected ProgressRecord() { }

    protected ProgressRecord(int id, ILesson lesson, bool synchronized)
    {
        ID = id;
        Synchronized = synchronized;
        // the server files an unsent fact by its place; what it knows already needs none
        if (!synchronized)
            (WeekNum, LessonIndex) = (lesson.WeekNum, lesson.InWeekIndex);
    }

    /// <summary>The lesson that it belongs to.</summary>
    internal virtual int OfLesson => ID;

    /// <summary>The server has taken it.</summary>
    public virtual void Sent() => Synchronized = IsNews = true;
}

internal static class IdLists
{
    public static void AddMissing(this List<int>? ids, int id)
    {
        if (ids?.Contains(id) == false)
            ids.Add(id);
    }
}
