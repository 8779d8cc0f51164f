namespace Zorvishek.Backend.Children;

/// <summary>A row of "children".</summary>
public sealed record ChildRow
{
    public required int Id { get; init; }
    public required string Name { get; init; }
    public required int Avatar { get; init; }
    public required string Birthday { get; init; }
    public required int IsSequential { get; init; }
    public required int AgeGroupId { get; init; }
    public required int TicketsCount { get; init; }
    public required int EarnedTickets { get; init; }
    public required int RemindAboutLessons { get; init; }
    public required string NotificationDaysOfWeek { get; init; }
    public required string NotificationTimeSend { get; init; }
    public required string StartingTeaching { get; init; }
    public required int HintShow { get; init; }
}
