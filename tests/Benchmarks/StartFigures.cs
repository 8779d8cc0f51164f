using System.Diagnostics;
using Zorvishek.Window.Tests;

namespace Zorvishek.Benchmarks;

/// <summary>The program itself: how soon it shows a picture, and what it takes while nobody touches it.</summary>
internal static class StartFigures
{
    private const int RestSeconds = 8;

    public static void Print()
    {
        VirtualScreen.StartIfNeeded();
        var data = Directory.CreateTempSubdirectory("zorvishek-").FullName;
        try
        {
            for (var i = 0; i < 3; i++)
                Run(data, measureRest: i == 2);
        }
        finally
        {
            Directory.Delete(data, recursive: true);
        }
    }

    private static void Run(string data, bool measureRest)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Zorvishek.Desktop");
        var start = new ProcessStartInfo(program, ["--scene", "TryOut", "--data", data])
        {
            RedirectStandardError = true,
            RedirectStandardOutput = true,
        };
        using var process = Process.Start(start)!;
        var shown = new TaskCompletionSource<string>();
        DataReceivedEventHandler read = (_, line) =>
        {
            if (line.Data?.IndexOf("First picture", StringComparison.Ordinal) is >= 0 and var at)
                shown.TrySetResult(line.Data[at..]);
        };
        process.ErrorDataReceived += read;
        process.OutputDataReceived += read;
        process.BeginErrorReadLine();
        process.BeginOutputReadLine();
        try
        {
            Console.WriteLine(shown.Task.Wait(TimeSpan.FromSeconds(20)) ? shown.Task.Result : "No picture in 20 s");
            if (!measureRest)
                return;

            Thread.Sleep(15_000); // until its own server is filled and the code compiled
            process.Refresh();
            var before = process.TotalProcessorTime;
            Thread.Sleep(RestSeconds * 1000);
            process.Refresh();
            var share = (process.TotalProcessorTime - before).TotalSeconds / RestSeconds;
            Console.WriteLine($"A page at rest: {share * 100:0.0} % of a core");
        }
        finally
        {
            process.Kill();
            process.WaitForExit();
        }
    }
}
