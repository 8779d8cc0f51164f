using System.Text.Json;

namespace Zorvishek.Backend.Sample;

/// <summary>
/// Remembers how the sample entered additional programmes, names and tutorials. What still stands like that follows the
/// sample; what staff have changed or removed since stays as they left it.
/// </summary>
internal sealed class SampleRows
{
    /// <summary>Schools of earlier versions noted only the records that came with a row.</summary>
    private const string Unknown = "";

    private readonly Dictionary<string, string> _brought;

    /// <param name="notes">Those of the last time, or none.</param>
    /// <param name="records">The keys of all records that the sample has brought so far.</param>
    public SampleRows(string? notes, IEnumerable<string> records) =>
        _brought = notes is null
            ? records.Select(RowOf).OfType<string>().Distinct().ToDictionary(row => row, _ => Unknown)
            : JsonSerializer.Deserialize<Dictionary<string, string>>(notes)!;

    public string Notes => JsonSerializer.Serialize(_brought);

    /// <summary>Whether the row was never brought before.</summary>
    public bool IsNew(string row) => _brought.TryAdd(row, Unknown);

    /// <param name="standing">What the row holds now; none when it is gone.</param>
    /// <param name="wanted">What the sample has for it today.</param>
    /// <returns>Whether the sample may write it.</returns>
    public bool Follows(string row, string? standing, string wanted)
    {
        var before = _brought.GetValueOrDefault(row);
        _brought[row] = wanted;
        return standing == before || standing == wanted;
    }

    private static string? RowOf(string record) =>
        record.Split('/') switch
        {
            ["additional", var programme, ..] => $"additional/{programme}",
            ["name", var name, ..] => $"name/{name}",
            ["tutorial", ..] => "tutorials",
            _ => null,
        };
}
