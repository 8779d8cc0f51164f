using System.Globalization;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>The lessons of an additional programme along a rainbow, a page for each week.</summary>
public sealed class AdditionalLessonsRoadView : WindowBase, IDisposable
{
    /// <summary>How long the curtain waits for pictures. Those that are late appear by and by.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly ICurrentCoreGetter<ICourse> _currentCourseHolder;
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly ICurrentCoreGetter<ILesson> _currentLessonHolder;
    private readonly AdditionalLessonInfoView _additionalLessonInfo;
    private readonly Lazy<ILessonWindows> _lessonWindows;
    private readonly IFadeLogic _fade;
    private readonly IPopUp _popUp;
    private readonly ApiService _api;
    private readonly TimeProvider _time;
    private readonly PageTurner _scrollSnap;

    /// <summary>The lessons' own pictures, as long as their programme is shown.</summary>
    private readonly ProgrammePictures _pictures;
    private AdditionalProgram? _currentAdditionProgram;
    private int _roads;

    public AdditionalLessonsRoadView(
        SceneLife life,
        ICurrentCoreGetter<ICourse> currentCourseHolder,
        ICurrentCoreGetter<IChild> currentChildHolder,
        ICurrentCoreGetter<ILesson> currentLessonHolder,
        AdditionalLessonInfoView additionalLessonInfo,
        Lazy<ILessonWindows> lessonWindows,
        IContentLoader content,
        IFadeLogic fade,
        IPopUp popUp,
        ApiService api,
        TimeProvider time
    )
        : base(life, layout: "AdditionalLessonsRoad")
    {
        _currentCourseHolder = currentCourseHolder;
        _currentChildHolder = currentChildHolder;
        _currentLessonHolder = currentLessonHolder;
        _additionalLessonInfo = additionalLessonInfo;
        _lessonWindows = lessonWindows;
        _pictures = new(content);
        _fade = fade;
        _popUp = popUp;
        _api = api;
        _time = time;
        _scrollSnap = Find<PageTurner>("scrollSnap");
        additionalLessonInfo.CompletedListUpdated += LoadAdditionalLessons;
        additionalLessonInfo.OnShow = ShowName; // one name is enough
        additionalLessonInfo.OnHide = ShowName;
        currentCourseHolder.ValueChanged += BindToRoad;
        currentLessonHolder.ValueChanged += OpenLessonScreenOnLessonChanged;
    }

    /// <summary>The programme that the road shows.</summary>
    public ICourse? CurrentCourse { get; private set; }

    public void Dispose()
    {
        Unbind();
        _currentCourseHolder.ValueChanged -= BindToRoad;
        _currentLessonHolder.ValueChanged -= OpenLessonScreenOnLessonChanged;
        _currentLessonHolder.Value?.OnOpenLesson -= ShowLesson;
        ClearScreens();
        _pictures.Free();
    }

    public void OpenAdditonalCourse(AdditionalProgram addProgram)
    {
        _currentAdditionProgram = addProgram;
        AmplitudeService.LogEvent(
            "View_Additional_program",
            ("program_name", addProgram.Name),
            ("age_group", $"{_currentChildHolder.Value?.AgeGroup}")
        );
        if (IsCurrent(addProgram) && _scrollSnap.Count > 0)
        {
            ShowSelf();
            Logger.Log("<color=green>КУРС ТОТ ЖЕ! NOT ClearBeforeOpen!</color>");
        }
        else
        {
            Run(_ => OpenCourse(addProgram));
        }
    }

    /// <summary>Lays the road anew, on the page where the child was.</summary>
    public void LoadAdditionalLessons()
    {
        Unbind();
        if (CurrentCourse is not { IsMain: false } course)
            return;

        if (!IsContentActive)
            ShowSelf();
        Logger.Log("<color=green>Started loading Additional lessons!</color>");
        var page = _scrollSnap.Current;
        ClearScreens();
        ShowName();
        var next = course
            .Lessons()
            .FirstOrDefault(lesson => lesson is { IsLockedByProgress: false, IsCompleted: false });
        foreach (var week in course.Weeks.Values.Where(week => week.Count > 0))
            _scrollSnap.Add(LayWeek(week, next));
        _scrollSnap.Show(page);
    }

    /// <summary>What a tap on a stop does.</summary>
    public void OnLessonClick(ILesson? lesson)
    {
        if (lesson is null)
        {
            _popUp.Show(
                new("Заблокированный урок", "Этот урок в данный момент недоступен!") { Phrase = AudioDictors.Modal_2 }
            );
        }
        else if (lesson.IsLockedByProgress)
        {
            _lessonWindows.Value.ShowLockedByProgress();
        }
        else if (CurrentCourse is { } course)
        {
            Run(_ => course.OpenLesson(lesson));
        }
    }

    private bool IsCurrent(AdditionalProgram program) =>
        _currentCourseHolder.Value is { IsMain: false } course && course.ID == program.Id;

    private async Task OpenCourse(AdditionalProgram program)
    {
        if (_currentChildHolder.Value is not { } child)
            return;

        using var curtain = await _fade.FadeInAsync();
        Logger.Log("<color=green>КУРС ДРУГОЙ ClearBeforeOpen!</color>");
        SetHeaderText("");
        ClearScreens();
        _pictures.Free();
        await child.SetCurrentCourse(isMain: false, program.Id);
        if (IsCurrent(program))
        {
            if (!IsContentActive)
                LoadAdditionalLessons(); // a programme without lessons doesn't tell that they are set
            await Task.WhenAny(_pictures.Loaded, Task.Delay(s_patience, _time));
        }
        else if (_api.IsNetworkAvailable)
            _popUp.ShowCourseNotOpened();
        else
            _popUp.ShowNoNetwork();
    }

    private void BindToRoad()
    {
        Unbind();
        CurrentCourse = _currentCourseHolder.Value;
        if (CurrentCourse is { IsMain: false } course)
            course.OnLessonsSet += LoadAdditionalLessons;
        else if (IsContentActive)
            LeavePanel(); // another child, or the same one come back: both begin in their main course
    }

    private void Unbind() => CurrentCourse?.OnLessonsSet -= LoadAdditionalLessons;

    private void OpenLessonScreenOnLessonChanged()
    {
        if (_currentCourseHolder.Value is not { IsMain: false } || _currentLessonHolder.Value is not { } lesson)
            return;
        lesson.OnOpenLesson -= ShowLesson;
        lesson.OnOpenLesson += ShowLesson;
    }

    private void ShowLesson()
    {
        if (_currentLessonHolder.Value is { } lesson)
            _additionalLessonInfo.LoadAdditonalLessonInfo(lesson, _currentAdditionProgram?.ImageData);
    }

    private void ShowName() => SetHeaderText(_additionalLessonInfo.IsContentActive ? "" : CurrentCourse?.Name ?? "");

    private Panel LayWeek(WeekLessons week, ILesson? next)
    {
        var page = (Panel)Layout.Load("AdditionalWeek").Root;
        // an upper stop's caption lies behind a lower stop
        foreach (var (i, lesson) in week.Index().OrderBy(entry => RainbowRoad.PlaceOf(entry.Index, week.Count).Y))
        {
            var lable = new AdditionalLessonLable(lesson, isNext: lesson is not null && lesson == next, OnLessonClick);
            var place = RainbowRoad.PlaceOf(i, week.Count);
            (lable.Content.Left, lable.Content.Top) = (place.X, place.Y);
            lable.Content.Scale = new Vector2(RainbowRoad.SizeFor(week.Count));
            page.Widgets.Add(lable.Content);
            lesson?.SetAdditional();
            Run(_ => ShowPicture(lable, lesson));
        }
        return page;
    }

    private async Task ShowPicture(AdditionalLessonLable lable, ILesson? lesson)
    {
        var road = _roads;
        _ = int.TryParse(lesson?.Icon, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id);
        var record = id > 0 ? await _pictures.Get(id) : _currentAdditionProgram?.ImageData;
        if (record is not null && road == _roads) // else its page has gone, and maybe the picture
            lable.Picture = record.Texture;
    }

    private void ClearScreens()
    {
        _roads++;
        _scrollSnap.Clear();
    }
}
