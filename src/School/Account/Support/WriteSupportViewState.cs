using Myra.Graphics2D.UI;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A parent writes to the school. The page stays for the next letter.</summary>
public sealed class WriteSupportViewState : ParentsPage, IFoldingPage
{
    public WriteSupportViewState(
        SceneLife life,
        OpenPage open,
        ApiService api,
        IPopUp popUp,
        ILoadWheel wheel,
        ILetters? letters = null
    )
        : base(life, open, layout: "WriteSupport")
    {
        var letter = Find<SupportLetter>("Letter");
        letter.Construct(api, popUp, wheel, letters);
        letter.Sending += () => Run(_ => letter.Send());
    }

    void IFoldingPage.Fold(bool isNarrow) => Find<Widget>("Card").Left = isNarrow ? 22 : 40;
}
