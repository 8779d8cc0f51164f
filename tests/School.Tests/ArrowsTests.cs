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
        "Engine Records School.Core School.WebApi School.LocalStore School.Programme School.Shell School.WorkDesk"
    )]
    [InlineData("School.Portable", "Engine Records School.Core")]
    public void AFolderUsesOnlyThoseBelowIt(string folder, string allowed)
    {
        string[] known = [folder, .. allowed.Split(' ', StringSplitOptions.RemoveEmptyEntries)];
        var types = s_program.Types.Where(type => FolderOf(type) == folder).ToList();
        Assert.NotEmpty(types);

        var wrong =
            from type in types
            from dependency in type.Dependencies
            where dependency.Target is not GenericParameter // they are listed under anyone's name
            let used = FolderOf(dependency.Target)
            where used is not null && !known.Contains(used)
            select $"{type.Name} uses {dependency.Target.Name} of {used}";
        Assert.Empty(wrong.Distinct());
    }

    /// <summary>None for what others made. "School" alone is where everything is put together.</summary>
    private static string? FolderOf(IType type) =>
        type.Namespace?.FullName.Split('.') switch
        {
            ["Zorvishek", "School", var area, ..] => "School." + area,
            ["Zorvishek", var project, ..] => project,
            _ => null,
        };
}
