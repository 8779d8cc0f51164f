using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>Where a parent says when a child that is being added shall be reminded.</summary>
public interface INewChildReminders
{
    Notifications Chosen { get; }

    /// <summary>The parent is back from there.</summary>
    Action? OnHide { get; set; }

    /// <summary>Another child begins with the usual.</summary>
    void Reset();

    /// <summary>Above the form, which keeps what has been typed.</summary>
    void Open();
}
