using ArchUnitNET.Domain;
using ArchUnitNET.Loader;
using Xunit;
using Zorvishek.Engine.Frames;
using Zorvishek.Records;

namespace Zorvishek.School.Tests;

/// <summary>Who may use whom. A lower folder that needs an upper one declares an interface for it.</summary>
public class ArrowsTests
{
    private static readonly Architecture s_program = new ArchLoader()
        .LoadAssemblies(typeof(SchoolInstaller).Assembly, typeof(Clock).Assembly, typeof(ContentData).Assembly)
        .Build();

    private static readonly string[] s_floors =
    [
        "Ground", // the engine's own namespace: assets and log
        "Frames",
        "Pictures",
        "Forms",
        "Effects",
        "Stage",
        "World",
        "Scenes",
        "Window",
        "Storage",
        "Sound",
        "Video",
        "Device",
    ];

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
        Assert.Empty(WrongUses(folder, [folder, .. allowed.Split(' ')], FolderOf));
    }

    [Fact]
    public void AFloorOfTheEngineUsesOnlyThoseBelowIt() =>
        Assert.Empty(s_floors.SelectMany((floor, i) => WrongUses(floor, s_floors[..(i + 1)], FloorOf)));

    private static List<string> WrongUses(string folder, string[] known, Func<IType, string?> folderOf)
    {
        var types = s_program.Types.Where(type => folderOf(type) == folder).ToList();
        Assert.NotEmpty(types);

        var wrong =
            from type in types
            from dependency in type.Dependencies
            where dependency.Target is not GenericParameter // they are listed under anyone's name
            let used = folderOf(dependency.Target)
            where used is not null && !known.Contains(used)
            select $"{type.Name} of {folder} uses {dependency.Target.Name} of {used}";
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

    private static string? FloorOf(IType type) =>
        type.Namespace?.FullName.Split('.') switch
        {
            ["Zorvishek", "Engine"] => "Ground",
            ["Zorvishek", "Engine", var floor, ..] => floor,
            _ => null,
        };
}
