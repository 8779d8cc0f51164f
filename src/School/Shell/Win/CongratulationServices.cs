using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Shell;

/// <summary>What the end of a game needs of the program.</summary>
/// <param name="Game">The game that has ended; the same for the whole scene.</param>
/// <param name="Offline">None where no weeks are taken along.</param>
public sealed record CongratulationServices(
    MiniGame Game,
    ICurrentCoreGetter<ICourse> CurrentCourse,
    ICurrentCoreGetter<ILesson> CurrentLesson,
    ICurrentCoreGetter<IChild> CurrentChild,
    IStandaloneGame Standalone,
    IProgressManagerService Progress,
    INetwork Network,
    IFadeLogic Fade,
    IPopUp PopUp,
    IRoadEnd RoadEnd,
    IDeskCanvas Desk,
    IChannelUI_Effects Effects,
    HintsManager Hints,
    TimeProvider Time,
    FrameTimes Frames,
    IOfflineController? Offline = null
);
