using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Programme;

/// <summary>What a lesson needs to open its games and to keep what became of them.</summary>
public sealed record LessonServices(
    ICurrentCoreGetter<ICourse> CurrentCourse,
    ICurrentCoreGetter<IChild> CurrentChild,
    IProgressManagerService Progress,
    ILessonFiles Files,
    RecordServices Records,
    GameOpening Opening,
    Clock Clock,
    FrameTimes Frames
);
