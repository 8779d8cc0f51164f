using System.Diagnostics;

namespace Zorvishek.Benchmarks;

/// <summary>
/// The program as a family meets it: how heavy it is to fetch, how soon it can be used, and what it takes meanwhile.
/// </summary>
internal static class ProgramFigures
{
    private const int LaterStarts = 4;
    private const int Lessons = 10;

    public static void Print()
    {
        PrintClone();
        var data = Directory.CreateTempSubdirectory("zorvishek-").FullName;
        try
        {
            Console.WriteLine("The first start, then later ones:");
            for (var i = 0; i <= LaterStarts; i++)
                RealProgram.Visit("form", "--data", data);
            Console.WriteLine("A whole visit:");
            RealProgram.Visit($"{Lessons}", "--data", data);
        }
        finally
        {
            Directory.Delete(data, recursive: true);
        }
    }

    private static void PrintClone()
    {
        var folder = Directory.CreateTempSubdirectory("clone-");
        using (var git = Process.Start("git", ["clone", "-q", "--no-local", RealProgram.Repository, folder.FullName]))
            git.WaitForExit();
        var bytes = folder.EnumerateFiles("*", SearchOption.AllDirectories).Sum(file => file.Length);
        Console.WriteLine($"A clone: {bytes / 1e6:0} MB");
        folder.Delete(recursive: true);
    }
}
