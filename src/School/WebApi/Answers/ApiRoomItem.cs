namespace Zorvishek.School.WebApi;

/// <summary>One thing in the room's shop.</summary>
public sealed record ApiRoomItem
{
    public int Id { get; init; }

    /// <summary>The price.</summary>
    public int TicketsCount { get; init; }
    public int Popularity { get; init; }
    public string Name { get; init; } = "";

    /// <summary>The kind of thing that it stands for.</summary>
    public string InnerId { get; init; } = "";

    /// <summary>By the current child, which has <see cref="Count"/> of them.</summary>
    public bool Buyed { get; init; }
    public int Count { get; init; }

    /// <summary>Changes whenever staff save its name and price.</summary>
    public string SaveId { get; init; } = "";
}
