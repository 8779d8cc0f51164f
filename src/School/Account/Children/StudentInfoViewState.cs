using System.Globalization;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>All that a parent wants to know of the current child, and the ways to change it.</summary>
public sealed class StudentInfoViewState : ParentsPage, IFoldingPage, IDisposable
{
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly ICurrentCoreGetter<ICourse> _currentCourse;
    private readonly ProgressManagerService _progressManager;
    private readonly CompletedTestPopup _completedTestPopup;
    private readonly ProgramChange _programChange;
    private readonly SuitablePrograms _programs;
    private readonly IOfflineController _offlineController;
    private ICourse? _course;
    private int _nameWidth;

    public StudentInfoViewState(
        SceneLife life,
        OpenPage open,
        ICurrentCoreGetter<IChild> currentChild,
        ICurrentCoreGetter<ICourse> currentCourse,
        ProgressManagerService progressManager,
        EditChildInfo editChild,
        EditAlert editAlert,
        ModeInfo modeInfo,
        CompletedTestPopup completedTestPopup,
        ProgramChange programChange,
        SuitablePrograms programs,
        IOfflineController offlineController,
        DownloadDataPopup downloadData
    )
        : base(life, open, layout: "StudentInfo")
    {
        _currentChild = currentChild;
        _currentCourse = currentCourse;
        _progressManager = progressManager;
        _completedTestPopup = completedTestPopup;
        _programChange = programChange;
        _programs = programs;
        _offlineController = offlineController;
        currentCourse.ValueChanged += OnCourseChanged;

        Find<PressButton>("EditChildInfoButton").Click += (_, _) => editChild.ShowSelf();
        Find<PressButton>("ChangeModeButton").Click += (_, _) => modeInfo.ShowSelf();
        Find<PressButton>("EditAlertButton").Click += (_, _) => editAlert.ShowSelf();
        Find<PressButton>("ChangeProgramButton").Click += (_, _) => ChangeProgram();
        Find<PressButton>("DownloadData_Button").Click += (_, _) => downloadData.OnDownloadButton();
        downloadData.Changed += RefreshButtonTexts;
        editChild.OnHide = modeInfo.OnHide = LoadChildInfo;
    }

    public void ChangeProgram() =>
        Run(async sceneEnded =>
        {
            if (_currentChild.Value is { } child)
                await _programChange.Begin(child, sceneEnded);
        });

    void IFoldingPage.Fold(bool isNarrow)
    {
        var program = Find<Widget>("ProgramCard");
        Find<Widget>("ChildCard").Height = isNarrow ? 500 : 392;
        program.Height = isNarrow ? 500 : null;
        program.VerticalAlignment = isNarrow ? VerticalAlignment.Top : VerticalAlignment.Stretch;
        (program.Left, program.Top) = isNarrow ? (624, 136) : (40, 0);
        program.Margin = isNarrow ? new(0) : new(0, 552, 0, 38);

        var (topics, tests, lessons) = (
            Find<Widget>("TopicsCard"),
            Find<Widget>("TestsCard"),
            Find<Widget>("LessonsCard")
        );
        topics.Left = tests.Left = lessons.Left = isNarrow ? 40 : 624;
        topics.Width = tests.Width = lessons.Width = isNarrow ? 1144 : 908;
        (topics.Top, tests.Top) = isNarrow ? (660, 1104) : (136, 580);
        lessons.Margin = new(0, isNarrow ? 1364 : 840, 0, 38);
        Find<Widget>("_passedLessonsParent").Width = isNarrow ? 1056 : 820;
        _nameWidth = isNarrow ? 480 : 760;
        ShowName();
    }

    public void Dispose()
    {
        _currentCourse.ValueChanged -= OnCourseChanged;
        _course?.OnCourseLoaded -= LoadChildInfo;
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        LoadChildInfo();
    }

    private void OnCourseChanged()
    {
        _course?.OnCourseLoaded -= LoadChildInfo;
        _course = _currentCourse.Value;
        _course?.OnCourseLoaded += LoadChildInfo;
        LoadChildInfo();
    }

    private void LoadChildInfo()
    {
        if (_currentChild.Value is not { } child)
        {
            Logger.Log("<color=red>[StudentsInfoViewState]Could not get current child from user!</color>");
            return;
        }

        ShowMainInfo(child);
        if (child.GetMainCourse() is { } course)
        {
            var report = new CourseReport(course, _progressManager.GetCompletedTests());
            ShowProgress(report);
            ShowTopics(report);
            ShowPassedLessons(report);
        }
        ShowCompletedTests();
        RefreshButtonTexts();
    }

    private void RefreshButtonTexts() =>
        (Find<TextLabel>("DownloadTop").Text, Find<TextLabel>("DownloadDown").Text) = _offlineController.IsUpToDate
            ? ("Удалить", "загруженные файлы")
            : ("Скачать уроки", "для оффлайн обучения");

    private void ShowMainInfo(IChild child)
    {
        ShowName();
        Find<TextLabel>("_statusText").Text = child.StatusName;
        Find<TextLabel>("_childBirthText").Text = $"{BirthFields.Read(child.Birthday):dd.MM.yyyy}";
        Find<TextLabel>("_starsAmountText").Text = $"{child.Stars}";
        Find<TextLabel>("_achivTicketsEarnedText").Text = $"{child.TicketsEarned}";
        Find<TextLabel>("_achivTicketsSpentText").Text = $"{child.TicketsEarned - child.Tickets}";
        Find<TextLabel>("_achivTicketsLeftText").Text = $"{child.Tickets}";
        Find<PictureBox>("AvatarImage").Source = AvatarPictures.Of(child.Avatar);
        Find<TextLabel>("_mainProgramText").Text = child.AgeGroup.GetDescription();
        SetProgramChange(child);
        Find<TextLabel>("_modeText").Text = child.Study_mode == StudyMode.Easy ? "Любое задание" : "По очереди";
    }

    private void ShowName()
    {
        var name = Find<TextLabel>("_childNameText");
        name.Text = _currentChild.Value?.Name;
        name.FitOrCut(new Point(_nameWidth, 90), 58, 48, 38, 28);
    }

    /// <summary>A change that is still to come, or that could.</summary>
    private void SetProgramChange(IChild child)
    {
        var text = Find<TextLabel>("_programChangeAtText");
        text.Visible = child.ChangeProgramName is not null || child.GetMainCourse()?.IsFinished() == true;
        if (child.ChangeProgramName is null)
            text.Text =
                "Все уроки пройдены."
                + (_programs.Next(child) is { } next ? $"\nСледующая программа: {next.Name}" : "");
        else if (DateTime.TryParseExact(child.EndMonth, "yyyy-MM-dd HH:mm:ss", null, DateTimeStyles.None, out var day))
            text.Text = $"Изменение программы: на {child.ChangeProgramName}, с {day:dd.MM.yyyy}";
        else
            text.Text = $"Изменение программы: на {child.ChangeProgramName}";
    }

    private void ShowProgress(CourseReport report)
    {
        if (report.Lessons == 0)
            return;
        Find<HorizontalProgressBar>("_progressImage").Value = 100f * report.Learned / report.Lessons;
        Find<TextLabel>("_progressText").Text = $"{report.Learned * 100 / report.Lessons}%";
        Find<TextLabel>("_lessons_Learned_Text").Text = $"Выучено {report.Learned} из {report.Lessons}";
    }

    private void ShowTopics(CourseReport report)
    {
        var rows = Find<ColumnPanel>("Topics");
        rows.Widgets.Clear();
        foreach (var (name, learned, lessons) in report.Topics)
        {
            var row = Layout.Load("TopicRow");
            row.Find<TextLabel>("Name").Text = name;
            row.Find<TextLabel>("Count").Text = $"{learned} из {lessons}";
            row.Find<HorizontalProgressBar>("Bar").Value = 100f * learned / Math.Max(1, lessons);
            rows.Widgets.Add(row.Root);
        }
    }

    private void ShowPassedLessons(CourseReport report)
    {
        var rows = Find<ColumnPanel>("_passedLessonsParent");
        rows.Widgets.Clear();
        foreach (var lesson in report.PassedLessons)
            rows.Widgets.Add(new TextLabel("calm") { Text = lesson, Wrap = true });
        Find<Widget>("NoLessons").Visible = report.PassedLessons.Count == 0;
    }

    private void ShowCompletedTests()
    {
        var rows = Find<ColumnPanel>("_achivItemsParent");
        rows.Widgets.Clear();
        var tests = _progressManager.GetCompletedTests();
        foreach (var test in tests)
        {
            var item = Layout.Load("AchivItem");
            item.Find<TextLabel>("_achivName").Text = test.Title;
            item.Find<TextLabel>("_childStatus").Text = TestTitles.Of(test.Percent);
            item.Find<PressButton>("_moreButton").Click += (_, _) => _completedTestPopup.Show(test);
            rows.Widgets.Add(item.Root);
        }
        Find<Widget>("NoTests").Visible = tests.Count == 0;
    }
}
