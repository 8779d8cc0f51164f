using Zorvishek.Records;

namespace Zorvishek.School.Account;

/// <summary>
/// A form that a parent has begun to fill. Whoever looks something up elsewhere meanwhile comes back to the desk, and finds
/// it again in the parents' area.
/// </summary>
public sealed class FormDraft<T>
    where T : class
{
    private int? _owner;
    private T? _begun;

    /// <param name="owner">The account, or the child that the form is about.</param>
    public T? Of(ILoader? owner) => owner?.ID == _owner ? _begun : null;

    public void Keep(ILoader? owner, T? begun) => (_owner, _begun) = (owner?.ID, begun);
}
