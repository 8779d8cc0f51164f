using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>
/// A form that a parent has begun to fill. Whoever looks something up elsewhere meanwhile comes back to the desk, and finds
/// it again in the parents' area.
/// </summary>
public sealed class FormDraft<T>
    where T : class
{
    private int? _account;
    private T? _begun;

    public T? Of(IUser? user) => user?.ID == _account ? _begun : null;

    public void Keep(IUser? user, T begun) => (_account, _begun) = (user?.ID, begun);
}
