/*
 * Starts the real program five times and prints what follows "First picture" in its output, then
 * lets a visit measure the TryOut scene at rest. All six share one temporary data directory, which
 * is deleted even after a failure.
 */
namespace Zorvishek.Benchmarks;

/// <summary>How soon the program shows a picture, and what a still page takes.</summary>
internal static class StartFigures
{
    private const string Picture = "First picture";

    public static void Print()
    {
        var data = Directory.CreateTempSubdirectory("zorvishek-").FullName;
        try
        {
            for (var i = 0; i < 5; i++)
                RealProgram.Run(["--data", data], HasPicture);
            RealProgram.Visit("rest", "--data", data, "--scene", "TryOut");
        }
        finally
        {
            Directory.Delete(data, recursive: true);
        }

        // Despite its name it returns true while the line lacks the mark.
        static bool HasPicture(string line)
        {
            var isThere = line.Contains(Picture);
            if (isThere)
                Console.WriteLine(line[line.IndexOf(Picture, StringComparison.Ordinal)..]);
            return !isThere;
        }
    }
}
