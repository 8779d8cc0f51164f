using Zorvishek.School.Programme;

namespace Zorvishek.School.Account;

/// <summary>A start that finds a remembered parent without children opens this scene for the first child.</summary>
public sealed class FirstChildCall : IDisposable
{
    private readonly AutoLogInService _autoLogInService;
    private readonly ChooseUserViewState _chooseUser;
    private readonly AddFirstChildViewState _addChild;

    public FirstChildCall(
        AutoLogInService autoLogInService,
        ChooseUserViewState chooseUser,
        AddFirstChildViewState addChild
    )
    {
        _autoLogInService = autoLogInService;
        _chooseUser = chooseUser;
        _addChild = addChild;
        autoLogInService.AddChildAwaited += OpenAddChild;
    }

    public void Dispose() => _autoLogInService.AddChildAwaited -= OpenAddChild;

    private void OpenAddChild() => _chooseUser.SwitchPanel(_addChild);
}
