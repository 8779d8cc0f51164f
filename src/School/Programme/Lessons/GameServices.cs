using Zorvishek.Engine.Frames;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>What a running game needs of the program.</summary>
public sealed record GameServices(
    ICurrentCoreGetter<ICourse> CurrentCourse,
    ICurrentCoreGetter<IChild> CurrentChild,
    ICurrentCoreGetter<ILesson> CurrentLesson,
    IProgressManagerService Progress,
    MiniGameDataStorage Kinds,
    RecordClasses Classes,
    IFadeLogic Fade,
    IGameScenes Scenes,
    IPopUp PopUp,
    IAudioManager Audio,
    IChannelUI_Effects Effects,
    IChannelDictor Dictor,
    FrameTimes Frames
);
