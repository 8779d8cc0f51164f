/*
 * Carries a name with its other forms and sound records, and turns it into the program's own type.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>A voiced name.</summary>
public sealed record PupilGetApiResponse
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public IReadOnlyList<string> Subname { get; init; } = [];
    public IReadOnlyList<int> GameDataIds { get; init; } = [];
    public string SaveId { get; init; } = "";

    /// <summary>
    /// The spreads build new collections, so the result does not share its lists with this record.
    /// </summary>
    public NameByNames ToName() =>
        new()
        {
            ID = Id,
            Name = Name,
            NamesToMatch = [.. Subname],
            SoundsIDs = [.. GameDataIds],
            SaveId = SaveId,
        };
}
