using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <summary>What the account, its children and their courses all need.</summary>
public sealed record ProgrammeServices(
    ApiService Api,
    RecordServices Records,
    IFadeLogic Fade,
    ILoadWheel Wheel,
    IPopUp PopUp,
    IProgressManagerService Progress,
    ILessonFiles Files,
    ICurrentCoreGetter<IChild> CurrentChild,
    ICoreFactory<ILesson> Lessons,
    CrashReports CrashReports
);
