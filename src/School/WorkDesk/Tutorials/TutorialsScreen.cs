using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>A few pages that a family sees once, when it first comes to the desk. Then the children are asked for.</summary>
public sealed class TutorialsScreen : WindowBase
{
    private const string NoTitle = "Программы обучения";

    /// <summary>The page of the programmes follows the first tutorial, if that is not the only one.</summary>
    private const int ProgramsPage = 1;

    private readonly CheckFirstLogin _checkFirstLogin;
    private readonly WhoStudies _whoStudies;
    private readonly TutorialsLoader _tutorialsLoader;
    private readonly IContentLoader _content;
    private readonly PageScroll _scrollSnap;
    private readonly PageDots _dots;
    private readonly PressButton _next;
    private readonly PressButton _skipButton;
    private readonly TextLabel _emptyTutorialsText;
    private readonly AgeGroupsLoader _ageGroups;
    private readonly ProgramChooserDetailedViewState _choosedProgram;
    private readonly List<string> _titles = [];
    private IReadOnlyList<TutorialData> _shown = [];

    public TutorialsScreen(
        SceneLife life,
        CheckFirstLogin checkFirstLogin,
        WhoStudies whoStudies,
        TutorialsLoader tutorialsLoader,
        IContentLoader content,
        AgeGroupsLoader ageGroups,
        ProgramChooserDetailedViewState choosedProgram
    )
        : base(life, layout: "Tutorials")
    {
        _checkFirstLogin = checkFirstLogin;
        _whoStudies = whoStudies;
        _tutorialsLoader = tutorialsLoader;
        _content = content;
        _ageGroups = ageGroups;
        _choosedProgram = choosedProgram;
        _scrollSnap = Find<PageScroll>("scrollSnap");
        _dots = Find<PageDots>("dots");
        _next = Find<PressButton>("NextButton");
        _skipButton = Find<PressButton>("SkipButton");
        _emptyTutorialsText = Find<TextLabel>("emptyTutorialsText");

        _dots.Pages = _scrollSnap;
        _scrollSnap.PageChanged += OnScreenChanged;
        _scrollSnap.Settled += OnPageSettled;
        _next.Click += (_, _) => _scrollSnap.GoTo(_scrollSnap.Current + 1);
        _skipButton.Click += (_, _) => LeaveToChildren();
    }

    /// <summary>Who has seen the pages goes on at once.</summary>
    public void ShowUnlessSeen()
    {
        if (_checkFirstLogin.GetLogedIn())
        {
            _whoStudies.OpenChangeUserPopup(forFocus: false, -1);
        }
        else
        {
            ShowSelf();
            Run(SpawnTutorials);
        }
    }

    private async Task SpawnTutorials(CancellationToken ended)
    {
        SetLoading(true);
        await _tutorialsLoader.Answered.WaitAsync(ended);
        if (!IsContentActive)
            return; // skipped

        _shown = [.. _tutorialsLoader.Tutorials.OrderBy(tutorial => tutorial.Position)];
        if (_shown.Count == 0)
        {
            LeaveToChildren(); // they come another time
            return;
        }

        _scrollSnap.Clear();
        _titles.Clear();
        foreach (var (i, tutorial) in _shown.Index())
        {
            if (i == ProgramsPage && _ageGroups.AgeGroupsProgramsDatas.Count > 0)
                AddPrograms();
            var item = new TutorialItem(tutorial);
            _scrollSnap.Add(item.Content);
            _titles.Add(tutorial.Title);
            Run(_ => item.LoadTexture(_content));
        }
        _dots.Update(); // nobody stays on the page that follows
        _scrollSnap.Add(Layout.Load("TutorialsEnd").Root);
        SetLoading(false);
        OnScreenChanged(0);
    }

    /// <summary>What is taught at which age, for the parents.</summary>
    private void AddPrograms()
    {
        var page = Layout.Load("TutorialPrograms");
        page.Find<ProgramList>("MainProgramsParent")
            .Show(
                _ageGroups.AgeGroupsProgramsDatas,
                program => _choosedProgram.OpenAndLoadInfo(program, toChoose: false)
            );
        _scrollSnap.Add(page.Root);
        _titles.Add(NoTitle);
    }

    private void SetLoading(bool isLoading)
    {
        _emptyTutorialsText.Visible = _skipButton.Visible = isLoading;
        _next.Visible = _dots.Visible = !isLoading;
        SetHeaderText(NoTitle);
    }

    private void OnScreenChanged(int index)
    {
        AmplitudeService.LogEvent($"View_onb_{index + 1}");
        SetHeaderText(_titles.ElementAtOrDefault(index) ?? NoTitle);
    }

    private void OnPageSettled(int index)
    {
        if (!IsContentActive || index + 1 != _scrollSnap.Count)
            return;

        LeaveToChildren();
        Run(_ => _checkFirstLogin.SetLogedIn());
    }

    private void LeaveToChildren()
    {
        LeavePanel();
        _scrollSnap.Clear(); // their pictures would stay as long as the desk
        _whoStudies.OpenChangeUserPopup(forFocus: false, -1);
    }
}
