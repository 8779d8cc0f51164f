using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>What a lesson needs to open its games and to keep what became of them.</summary>
public sealed record LessonServices(
    ICurrentCoreGetter<ICourse> CurrentCourse,
    ICurrentCoreGetter<IChild> CurrentChild,
    IProgressManagerService Progress,
    IContentLoader Content,
    RecordServices Records,
    IFadeLogic Fade,
    IPopUp PopUp,
    IDeskCanvas Desk,
    Clock Clock,
    FrameTimes Frames
);
