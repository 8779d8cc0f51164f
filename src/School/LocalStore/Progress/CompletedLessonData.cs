/*
 * Adds no fields to its base record: the lesson's ID becomes the record's, and being listed is the
 * whole result.
 */
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>A lesson whose games are all done.</summary>
[StoredAs("Core.Services.CompletedLessonData")]
public sealed class CompletedLessonData : ProgressRecord
{
    public CompletedLessonData() { }

    public CompletedLessonData(ILesson lesson, bool synchronized)
        : base(lesson.ID, lesson, synchronized) { }
}
