using Myra.Graphics2D.UI;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A parent writes to the school. The page stays for the next letter.</summary>
public sealed class WriteSupportViewState : ParentsPage, IFoldingPage, IDisposable
{
    private readonly FormDraft<LetterText> _draft;
    private readonly IUser? _user;
    private readonly SupportLetter _letter;

    public WriteSupportViewState(
        SceneLife life,
        OpenPage open,
        ApiService api,
        IPopUp popUp,
        ILoadWheel wheel,
        FormDraft<LetterText> draft,
        ICurrentCoreGetter<IUser> currentUser,
        ILetters? letters = null
    )
        : base(life, open, layout: "WriteSupport")
    {
        (_draft, _user) = (draft, currentUser.Value);
        _letter = Find<SupportLetter>("Letter");
        _letter.Construct(api, popUp, wheel, letters);
        _letter.Sending += () => Run(_ => _letter.Send());
        if (draft.Of(_user) is { } begun)
            _letter.Text = begun;
    }

    public void Dispose() => _draft.Keep(_user, _letter.Text);

    void IFoldingPage.Fold(bool isNarrow) => Find<Widget>("Card").Left = isNarrow ? 22 : 40;
}
