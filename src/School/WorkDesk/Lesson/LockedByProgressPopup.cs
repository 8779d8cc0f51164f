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
    private readonly IChannelDictor _dictor;

    public LockedByProgressPopup(
        SceneLife life,
        ICurrentCoreGetter<ICourse> currentCourseHolder,
        LessonsRoadView lessonsRoadView,
        IChannelDictor dictor
    )
        : base(life, layout: "LockedByProgress")
    {
        _currentCourseHolder = currentCourseHolder;
        _lessonsRoadView = lessonsRoadView;
        _dictor = dictor;
        Find<PressButton>("Move_To_CurrentLesson_Button").Click += (_, _) => OpenCurrentLesson();
        Find<PressButton>("_closeButton").Click += (_, _) => LeavePanel();
    }

    public void OpenCurrentLesson()
    {
        LeavePanel();
        if (_currentCourseHolder.Value is { IsMain: true, RabbitLesson: { } lesson })
            _lessonsRoadView.OnLessonClick(lesson);
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _dictor.Play(AudioDictors.Modal_2, breakCurrentDictor: true);
    }
}
