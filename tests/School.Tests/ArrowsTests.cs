/*
 * Checks the direction of dependencies between the program's folders. The four assemblies are
 * loaded once into s_program, and s_folders is read from the source tree, since a namespace
 * doesn't always tell the folder. One theory compares whole areas, finding a type's area by its
 * namespace; the other compares the floors within an area, finding them by source folder. Both
 * pass their own way of naming a folder to WrongUses, which lists the forbidden uses as readable
 * lines.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using ArchUnitNET.Domain;
using ArchUnitNET.Loader;
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Engine.Frames;
using Zorvishek.Records;

namespace Zorvishek.School.Tests;

/// <summary>Who may use whom. A lower folder that needs an upper one declares an interface for it.</summary>
public partial class ArrowsTests
{
    /// <summary>
    /// Each type stands for the assembly it lives in. An area whose assembly weren't loaded would
    /// have no types, and WrongUses refuses that.
    /// </summary>
    private static readonly Architecture s_program = new ArchLoader()
        .LoadAssemblies(
            typeof(SchoolInstaller).Assembly,
            typeof(Clock).Assembly,
            typeof(ContentData).Assembly,
            typeof(LocalBackend).Assembly
        )
        .Build();

    /// <summary>The folder of each type by its full name; most areas are one namespace.</summary>
    private static readonly Dictionary<string, string> s_folders = ReadFolders();

    [Theory]
    [InlineData("Engine", "")]
    [InlineData("Records", "")]
    [InlineData("School.Core", "Engine Records")]
    [InlineData("School.WebApi", "Engine Records School.Core")]
    [InlineData("School.LocalStore", "Engine Records School.Core School.WebApi")]
    [InlineData("School.Programme", "Engine Records School.Core School.WebApi School.LocalStore")]
    [InlineData("School.Shell", "Engine Records School.Core School.WebApi School.LocalStore School.Programme")]
    [InlineData(
        "School.Account",
        "Engine Records School.Core School.WebApi School.LocalStore School.Programme School.Shell"
    )]
    [InlineData(
        "School.WorkDesk",
        "Engine Records School.Core School.WebApi School.LocalStore School.Programme School.Shell School.Account"
    )]
    [InlineData(
        "School.MiniGames",
        "Engine Records School.Core School.WebApi School.LocalStore School.Programme School.Shell School.WorkDesk School.Drawing"
    )]
    [InlineData("School.Drawing", "Engine Records School.Core")]
    [InlineData("School.Portable", "Engine Records School.Core")]
    [InlineData(
        "School.Room",
        "Engine Records School.Core School.WebApi School.LocalStore School.Programme School.Shell School.WorkDesk School.Portable"
    )]
    [InlineData(
        "School.Editor",
        "Engine Records School.Core School.WebApi School.LocalStore School.Programme School.Shell School.WorkDesk School.MiniGames School.Drawing School.Room"
    )]
    public void AFolderUsesOnlyThoseBelowIt(string folder, string allowed)
    {
        // The folder itself heads the list, as its types may use each other. Permission isn't
        // passed on: School.MiniGames may use School.WorkDesk, but not School.Account, which
        // School.WorkDesk may use.
        Assert.Empty(WrongUses(folder, [folder, .. allowed.Split(' ')], FolderOf));
    }

    /// <param name="floors">
    /// The area's folders from the ground up: "." is its own, "*" all that aren't named, and those joined by "+" know each
    /// other.
    /// </param>
    [Theory]
    [InlineData("Engine", ". Frames Pictures Forms Effects Stage World Scenes Window Storage Sound Video Device")]
    [InlineData("School.Core", ". Logging Content Model Services Sound Screens Selection Startup Voices")]
    [InlineData("School.WebApi", "Wire Answers Settings Pipeline Operations StartLists .")]
    [InlineData("School.LocalStore", "Videos Content Tree Weeks PlayTime . Progress")]
    [InlineData("School.Programme", "Lessons Course Child Account .")]
    [InlineData("School.Shell", "Windows Messages Curtain Video Audio Hints Widgets Win .")]
    [InlineData("School.Account", "Fields SignIn Offline Parents+Children+Programmes+Profile+Support * .")]
    [InlineData("School.WorkDesk", "Road Lesson Children Programmes RoomDoor Tickets Gift Tutorials Learned .")]
    [InlineData("School.MiniGames", "Tools Frame Moving Coloring DrawLetter CollectWord RestoreRow * .")]
    [InlineData(
        "School.Room",
        "Contracts Cells Things Storage Saving Life Trash Pets Game Tended Placing Shop Screen Buttons ."
    )]
    [InlineData(
        "School.Editor",
        "Messages Frame Fields Tables Tags Files Pages Pictures Sounds Repositories Games Lessons Programmes * ."
    )]
    [InlineData("Backend", "Storage Http Programme Children Accounts Content Editor Sample Information * .")]
    public void AFloorUsesOnlyThoseBelowIt(string area, string floors)
    {
        // Splitting at "+" as well gives joined folders their single names. The "." is among them
        // too, so "*" doesn't take in the area's own folder.
        var named = floors.Split(' ', '+');
        var all = s_program.Types.Select(type => FloorOf(area, type)).OfType<string>().Distinct().ToList();
        var known = new List<string>();
        var wrong = new List<string>();
        // The order of the text is the rule: known grows from left to right, so in School.WebApi
        // Answers may use Wire, but Wire may not use Answers.
        foreach (var floor in floors.Split(' '))
        {
            if (floor == "*")
            {
                // Each unnamed folder is checked against the lower floors and itself. They join
                // known after all of them are checked, so they may not use one another, while
                // later floors may use them.
                var others = all.Except(named).ToList();
                wrong.AddRange(
                    others.SelectMany(other => WrongUses(other, [.. known, other], type => FloorOf(area, type)))
                );
                known.AddRange(others);
                continue;
            }
            string[] together = floor.Split('+');
            // Added before the check, unlike the unnamed ones, so a folder knows itself and those
            // joined to it by "+".
            known.AddRange(together);
            wrong.AddRange(together.SelectMany(folder => WrongUses(folder, [.. known], type => FloorOf(area, type))));
        }
        Assert.Empty(wrong);
        Assert.Empty(all.Except(known)); // a new folder needs its place
    }

    /// <summary>
    /// Gives one line for each use of a folder that is missing from known. What folderOf answers
    /// with null, such as a library or another area, is passed over.
    /// </summary>
    private static List<string> WrongUses(string folder, string[] known, Func<IType, string?> folderOf)
    {
        var types = s_program.Types.Where(type => folderOf(type) == folder).ToList();
        // A misspelt or removed folder would otherwise pass, having nothing to check.
        Assert.NotEmpty(types);

        var wrong =
            from type in types
            from dependency in type.Dependencies
            where dependency.Target is not GenericParameter // they are listed under anyone's name
            let used = folderOf(dependency.Target)
            where used is not null && !known.Contains(used)
            select $"{type.Name} of {folder} uses {dependency.Target.Name} of {used}";
        // One type may depend on another in several ways that read the same, and one line is
        // enough.
        return [.. wrong.Distinct()];
    }

    /// <summary>None for what others made. "School" alone is where everything is put together.</summary>
    private static string? FolderOf(IType type) =>
        type.Namespace?.FullName.Split('.') switch
        {
            ["Zorvishek", "School", var area, ..] => "School." + area,
            ["Zorvishek", var project, ..] => project,
            _ => null,
        };

    /// <summary>The folder within its area; "." is the area's own, none is another area's.</summary>
    private static string? FloorOf(string area, IType type)
    {
        // Cuts A.B`1+C down to A.B, the form in which ReadFolders keeps its keys.
        var name = type.FullName.Split('+', '`', '/')[0]; // a type within another stands in the same file
        // The added dots keep School.Core from matching a folder such as School.CoreTools. For the
        // area School.Core, School.Core.Model.Parts leaves ".Model.Parts" and gives Model, while
        // School.Core itself leaves nothing after the area and gives ".".
        return
            s_folders.GetValueOrDefault(name) is { } folder
            && (folder + ".").StartsWith(area + ".", StringComparison.Ordinal)
            ? folder[area.Length..].Split('.') is [_, var floor, ..]
                ? floor
                : "."
            : null;
    }

    /// <summary>
    /// Call it without an argument: the compiler then fills in this source file's path, from which
    /// src is found two folders up. The sources must therefore still lie where they were compiled.
    /// </summary>
    private static Dictionary<string, string> ReadFolders([CallerFilePath] string test = "")
    {
        var source = Path.GetFullPath(Path.Combine(Path.GetDirectoryName(test)!, "..", "..", "src"));
        var folders = new Dictionary<string, string>();
        foreach (var file in Directory.EnumerateFiles(source, "*.cs", SearchOption.AllDirectories))
        {
            var text = File.ReadAllText(file);
            var space = Namespace().Match(text).Groups[1].Value;
            // Turns School/Core/Model into School.Core.Model, so that it can be compared with an
            // area's name.
            var folder = Path.GetRelativePath(source, Path.GetDirectoryName(file)!).Replace('/', '.');
            // A name declared in several files, as a partial class may be, keeps the folder of the
            // file read last.
            foreach (Match declared in Declaration().Matches(text))
                folders[$"{space}.{declared.Groups[1].Value}"] = folder;
        }
        return folders;
    }

    /// <summary>
    /// Matches a namespace that ends in a semicolon; one with braces would leave the key without
    /// its namespace.
    /// </summary>
    [GeneratedRegex(@"^namespace ([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex Namespace();

    /// <summary>
    /// Finds declarations that start at the margin. Indented ones are nested types, which FloorOf
    /// looks up by their outer type. For "public readonly record struct Foo" it gives Foo.
    /// </summary>
    [GeneratedRegex(@"^(?:[a-z]+ )*(?:class|struct|interface|enum|record|delegate \S+) (\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration();
}
