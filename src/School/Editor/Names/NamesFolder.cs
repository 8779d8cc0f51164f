using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>A new name, with the file of each tone in the order of <see cref="NameVariants"/>.</summary>
public sealed record RecordedName(string Name, IReadOnlyList<string> Files);

/// <summary>What recordings lie in a folder: "Маша-о.ogg" is the calm one, "-в" the happy one, "-г" the comforting one.</summary>
public sealed record NamesFolder
{
    private static readonly string[] s_endings = ["-о", "-в", "-г"];

    /// <summary>Names with a recording in each tone, also those that exist already.</summary>
    public required IReadOnlyList<string> FirstCollectedNames { get; init; }

    /// <summary>Files that end like no tone.</summary>
    public required IReadOnlyList<string> UnrecognizedFiles { get; init; }
    public required IReadOnlyList<string> IncompleteNames { get; init; }
    public required IReadOnlyList<string> MatchNames { get; init; }
    public required IReadOnlyList<RecordedName> NewNames { get; init; }

    /// <param name="existing">Names that the server knows.</param>
    public static NamesFolder Read(string folder, IReadOnlyCollection<string> existing)
    {
        var everywhere = new EnumerationOptions
        {
            RecurseSubdirectories = true,
            IgnoreInaccessible = true,
            MatchCasing = MatchCasing.CaseInsensitive,
        };
        var names = new Dictionary<string, string?[]>();
        var unrecognized = new List<string>();
        foreach (var file in Directory.EnumerateFiles(folder, "*.ogg", everywhere))
        {
            var title = Path.GetFileNameWithoutExtension(file).Normalize(); // some systems write "й" in two parts
            var tone = title.Length < 2 ? -1 : Array.IndexOf(s_endings, title[^2..]);
            if (tone < 0)
            {
                unrecognized.Add(title);
                continue;
            }
            var name = NameSearcher.ConvertToLowerAndTurnE(title[..^2]);
            if (!names.TryGetValue(name, out var files))
                names[name] = files = new string?[s_endings.Length];
            if (files[tone] is null)
                files[tone] = file;
            else
                Logger.LogError("Как такое возможно?");
        }

        var complete = names.Where(name => !name.Value.Contains(null)).ToList();
        var known = existing.Select(NameSearcher.ConvertToLowerAndTurnE).ToHashSet();
        return new()
        {
            FirstCollectedNames = [.. complete.Select(name => name.Key)],
            UnrecognizedFiles = unrecognized,
            IncompleteNames = [.. names.Where(name => name.Value.Contains(null)).Select(name => name.Key)],
            MatchNames = [.. known.Intersect(complete.Select(name => name.Key))],
            NewNames =
            [
                .. complete
                    .Where(name => !known.Contains(name.Key))
                    .Select(name => new RecordedName(name.Key, name.Value!)),
            ],
        };
    }
}
