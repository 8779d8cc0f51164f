/*
 * Lists the programmes and opens a tapped one in the detailed window, with the offer to change to
 * it. The list is filled anew each time the content is activated, from what AgeGroupsLoader holds
 * at that moment; the page itself loads nothing. After a change it gives way to the student's
 * page.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The programmes among which a parent chooses one for the current child.</summary>
public sealed class ProgramChooserViewState : ParentsPage, IFoldingPage
{
    private readonly AgeGroupsLoader _ageGroups;
    private readonly ProgramChooserDetailedViewState _choosedProgram;

    public ProgramChooserViewState(
        SceneLife life,
        OpenPage open,
        AgeGroupsLoader ageGroups,
        ProgramChooserDetailedViewState choosedProgram,
        Lazy<StudentInfoViewState> studentInfo
    )
        : base(life, open, layout: "ProgramChooser")
    {
        _ageGroups = ageGroups;
        _choosedProgram = choosedProgram;
        // The student's page is asked for only when a handler runs, so it need not exist while
        // this constructor does.
        choosedProgram.Changed += () => studentInfo.Value.ShowSelf();
        Find<PressButton>("StudentButton").Click += (_, _) => studentInfo.Value.ShowSelf();
    }

    void IFoldingPage.Fold(bool isNarrow) => Find<ProgramList>("MainProgramsParent").InRow = isNarrow ? 2 : 4;

    protected override void ContentActivated()
    {
        base.ContentActivated();
        Find<ProgramList>("MainProgramsParent")
            .Show(
                _ageGroups.AgeGroupsProgramsDatas,
                program => _choosedProgram.OpenAndLoadInfo(program, toChoose: true)
            );
    }
}
