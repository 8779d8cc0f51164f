using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

public sealed record LetterText(string Subject = "", int Category = 0, string Message = "");

/// <summary>
/// The letter to support that a parent is writing. Whoever looks something up elsewhere meanwhile comes back to the desk,
/// and finds it again in the parents' area.
/// </summary>
public sealed class LetterDraft
{
    private int? _account;
    private LetterText _text = new();

    public LetterText Of(IUser? user) => user?.ID == _account ? _text : new();

    public void Keep(IUser? user, LetterText text) => (_account, _text) = (user?.ID, text);
}
