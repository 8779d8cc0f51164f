using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>Where a parent says when a child that is being added shall be reminded.</summary>
public interface INewChildReminders
{
    /// <summary>Opens above the form, which keeps what has been typed.</summary>
    /// <param name="done">Gets what is chosen when the parent is back.</param>
    void Open(Notifications chosen, Action<Notifications> done);
}
