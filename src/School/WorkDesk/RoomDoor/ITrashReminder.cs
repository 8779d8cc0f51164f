namespace Zorvishek.School.WorkDesk;

/// <summary>How trash piles up in a child's room while it is away. The room knows; in seconds.</summary>
public interface ITrashReminder
{
    float GetTrashInterval();
    float GetAwayTime();
}
