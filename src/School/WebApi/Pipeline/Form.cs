using System.Collections;
using System.Globalization;

namespace Zorvishek.School.WebApi;

/// <summary>Named texts in the order of their sending. An absent text goes as an empty one, a flag as "1" or "0".</summary>
public sealed class Form : IEnumerable<KeyValuePair<string, string>>
{
    private readonly List<KeyValuePair<string, string>> _fields = [];

    public void Add(string name, string? value) => _fields.Add(new(name, value ?? ""));

    public void Add(string name, long value) => Add(name, value.ToString(CultureInfo.InvariantCulture));

    public void Add(string name, bool value) => Add(name, value ? "1" : "0");

    /// <summary>One field for each item: "name[0]", "name[1]" and so on.</summary>
    public void Add(string name, IEnumerable<int> values)
    {
        foreach (var (index, value) in values.Index())
            Add($"{name}[{index}]", value);
    }

    /// <inheritdoc cref="Add(string, IEnumerable{int})"/>
    public void Add(string name, IEnumerable<string> values)
    {
        foreach (var (index, value) in values.Index())
            Add($"{name}[{index}]", value);
    }

    public string ToQuery() =>
        string.Join('&', _fields.Select(f => $"{Uri.EscapeDataString(f.Key)}={Uri.EscapeDataString(f.Value)}"));

    public IEnumerator<KeyValuePair<string, string>> GetEnumerator() => _fields.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
