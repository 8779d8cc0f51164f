namespace Zorvishek.School.WebApi;

/// <summary>
/// The saves of one record that staff know of: the one that they have opened, and their own since, also those whose answer
/// got lost. The server refuses to store anything over another one.
/// </summary>
/// <param name="opened">Empty for a record that nobody has saved yet.</param>
public sealed class KnownSaves(string opened)
{
    private readonly List<string> _ids = [opened];

    /// <summary>The request is the next save, or ends the one that it shares with others.</summary>
    internal void AddNext(Form form, JointSave? whole = null)
    {
        var save = whole ?? new();
        save.AddTo(form, isLast: true);
        form.Add("saves_before", string.Join(',', _ids));
        _ids.Add(save.Id);
    }
}
