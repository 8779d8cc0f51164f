using System.Text.Json;

namespace Zorvishek.Backend.Tests;

/// <summary>The table that the program reads; the server maps its routes from code of its own.</summary>
public sealed record Endpoint(int Key, string Name, string Path, string Verb, bool Authorize)
{
    public static IReadOnlyList<Endpoint> All { get; } =
        JsonSerializer.Deserialize<Endpoint[]>(File.ReadAllText(FindTable()), JsonSerializerOptions.Web)!;

    private static string FindTable()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(System.IO.Path.Combine(folder, "assets/settings/endpoints.json")))
            folder = System.IO.Path.GetDirectoryName(folder)!;
        return System.IO.Path.Combine(folder, "assets/settings/endpoints.json");
    }
}
