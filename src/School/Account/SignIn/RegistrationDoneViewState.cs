using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The account is there. Its first child comes next; who wants to can see the film once more.</summary>
public sealed class RegistrationDoneViewState : SignInWindow
{
    public RegistrationDoneViewState(
        SceneLife life,
        SignInLand land,
        FullscreenVideoPopup video,
        Lazy<AddFirstChildViewState> addChild
    )
        : base(life, land, layout: "RegistrationDone")
    {
        Find<PressButton>("PlayVideoButton").Click += (_, _) =>
            Run(_ => video.LoadVideo(ParentsFilm.Link, "View_Video_Tutorial"));
        Find<PressButton>("AddChildButton").Click += (_, _) =>
        {
            AmplitudeService.LogEvent("Start_Add_Student");
            SwitchPanel(addChild.Value);
        };
    }
}
