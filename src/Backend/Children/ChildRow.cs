namespace Zorvishek.Backend.Children;

/// <summary>A row of "children"; Dapper fills it by the columns' names.</summary>
#pragma warning disable IDE1006, CS8618
public sealed record ChildRow
{
    public int id { get; init; }
    public string name { get; init; }
    public int avatar { get; init; }
    public string birthday { get; init; }
    public int is_sequential { get; init; }
    public int age_group_id { get; init; }
    public int age_group_count_change { get; init; }
    public int tickets_count { get; init; }
    public int earned_tickets { get; init; }
    public int remind_about_lessons { get; init; }
    public string notification_days_of_week { get; init; }
    public string notification_time_send { get; init; }
    public string starting_teaching { get; init; }
    public int hint_show { get; init; }
    public bool main { get; init; }
    public int course_id { get; init; }
}
#pragma warning restore IDE1006, CS8618
