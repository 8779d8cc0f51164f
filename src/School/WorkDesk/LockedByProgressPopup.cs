using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>An earlier lesson comes first; leads there.</summary>
public sealed class LockedByProgressPopup : WindowBase
{
    private readonly ICurrentCoreGetter<ICourse> _currentCourseHolder;
    private readonly LessonsRoadView _lessonsRoadView;
    private readonly AdditionalLessonsRoadView _additionalLessonsRoad;
    private readonly IChannelDictor _dictor;

    public LockedByProgressPopup(
        SceneLife life,
        ICurrentCoreGetter<ICourse> currentCourseHolder,
        LessonsRoadView lessonsRoadView,
        AdditionalLessonsRoadView additionalLessonsRoad,
        IChannelDictor dictor
    )
        : base(life, layout: "LockedByProgress")
    {
        _currentCourseHolder = currentCourseHolder;
        _lessonsRoadView = lessonsRoadView;
        _additionalLessonsRoad = additionalLessonsRoad;
        _dictor = dictor;
        LeaveOnAppPause = true;
        Find<PressButton>("Move_To_CurrentLesson_Button").Click += (_, _) => OpenCurrentLesson();
        Find<PressButton>("_closeButton").Click += (_, _) => LeavePanel();
    }

    public void OpenCurrentLesson()
    {
        LeavePanel();
        if (_currentCourseHolder.Value is { IsMain: true, RabbitLesson: { } lesson })
            _lessonsRoadView.OnLessonClick(lesson);
        else if (_currentCourseHolder.Value?.GetLastUnlockedLesson() is { } last)
            _additionalLessonsRoad.OnLessonClick(last);
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _dictor.Play(AudioDictors.Modal_2, breakCurrentDictor: true);
    }
}
