namespace Zorvishek.School.Core;

/// <summary>A voiced name as the server keeps it.</summary>
public sealed class NameByNames
{
    public int ID { get; set; }
    public string? Name { get; set; }

    /// <summary>Other forms by which a child may be called.</summary>
    public List<string> NamesToMatch { get; set; } = [];

    /// <summary>Ids of the recordings, in the order of <see cref="NameVariants"/>; 0 where there is none.</summary>
    public List<int> SoundsIDs { get; set; } = [];

    /// <summary>Changes whenever staff save it.</summary>
    public string SaveId { get; init; } = "";

    public bool IsBlank => ID <= 0;
}
