using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>Tells a stop of the road what to show of its lesson.</summary>
public sealed class LessonLable
{
    private readonly StopNode _stop;
    private readonly ProgressManagerService _progressManager;

    public LessonLable(StopNode stop, ProgressManagerService progressManager, Action<ILesson?> onClickAction)
    {
        _stop = stop;
        _progressManager = progressManager;
        stop.Active = false; // until it has something to show
        stop.Clicked += _ => onClickAction(thisLesson);
    }

    /// <summary>None when its day has not come.</summary>
    public ILesson? thisLesson { get; private set; }

    public void InitLable(ILesson? lesson)
    {
        var isNew = lesson is null || lesson.ID != thisLesson?.ID;
        Forget();
        thisLesson = lesson;
        _stop.Active = true;
        if (lesson is null)
        {
            _stop.Caption = "Закрыто";
            _stop.Show(StopState.Locked, SubjectPictures.Default);
            _stop.Stars = 0;
            return;
        }

        _stop.Caption = (lesson.IsTest ? lesson.Name : lesson.LessonType.GetDescription()) ?? "";
        _stop.Show(StateOf(lesson), SubjectPictures.Of(lesson));
        SetStars();
        if (isNew)
            _stop.ShowStarsAtOnce();
        lesson.OnCompletedListUpdated += SetStars;
    }

    /// <summary>Ends listening to the lesson, which outlives the road.</summary>
    public void Forget() => thisLesson?.OnCompletedListUpdated -= SetStars;

    /// <summary>A lesson's stars are its completed games, those of a test its score.</summary>
    public static int StarsForTest(int percent) => percent is >= 0 and <= 100 ? percent / 20 : 0;

    private void SetStars()
    {
        if (thisLesson is { } lesson)
            _stop.Stars = EarnedStars(lesson);
    }

    private int EarnedStars(ILesson lesson)
    {
        if (!lesson.IsTest)
            return lesson.SolvedGames();
        var result = _progressManager.GetCompletedTests().FirstOrDefault(test => test.ID == lesson.ID);
        return result is null ? 0 : StarsForTest(result.Percent);
    }

    private static StopState StateOf(ILesson lesson) =>
        lesson.IsRabbit ? StopState.Next
        : lesson.IsLockedByProgress ? StopState.Locked
        : lesson.IsCompleted ? StopState.Done
        : StopState.Open;
}
