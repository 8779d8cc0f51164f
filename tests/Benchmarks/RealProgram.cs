/*
 * Builds the desktop program, runs it as a separate process and reads what it writes, line by
 * line. Run is the general way in: it passes each line to a callback and ends the process when
 * that returns false or something fails. Visit builds on it, having this assembly loaded into the
 * program and printing the marked lines that come back.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Zorvishek.Engine;
using Zorvishek.Window.Tests;

namespace Zorvishek.Benchmarks;

/// <summary>The program in a process of its own, built as <c>./play</c> builds it.</summary>
internal static class RealProgram
{
    public static string Repository { get; } = Path.GetDirectoryName(Assets.Folder)!;

    /// <summary>Longer than a <see cref="Visitor"/> waits for anything.</summary>
    private static readonly TimeSpan s_longestSilence = TimeSpan.FromMinutes(2);

    /// <summary>
    /// Built at the first run and then reused. A failed build is remembered as well, so later runs
    /// throw the same exception without trying again.
    /// </summary>
    private static readonly Lazy<string> s_program = new(Build);

    /// <summary>Hands its lines to <paramref name="read"/> until that gives false, then ends the process.</summary>
    public static void Run(string[] arguments, Func<string, bool> read, string? visit = null)
    {
        VirtualScreen.StartIfNeeded();
        var start = new ProcessStartInfo(s_program.Value, arguments)
        {
            RedirectStandardError = true,
            RedirectStandardOutput = true,
        };
        if (visit is not null)
        {
            // The .NET runtime loads the assembly named here and calls its startup hook before the
            // program's own Main.
            start.Environment["DOTNET_STARTUP_HOOKS"] = typeof(RealProgram).Assembly.Location;
            start.Environment[Visitor.Way] = visit;
        }

        using var process = Process.Start(start)!;
        // Both streams are read on other threads and meet in this queue, so the callback runs only
        // on the caller's thread.
        var lines = new BlockingCollection<string?>();
        process.ErrorDataReceived += (_, line) => lines.Add(line.Data);
        process.OutputDataReceived += (_, line) => lines.Add(line.Data);
        process.BeginErrorReadLine();
        process.BeginOutputReadLine();
        try
        {
            var last = "";
            while (true)
            {
                if (!lines.TryTake(out var line, s_longestSilence))
                    throw new TimeoutException($"The program has fallen silent after \"{last}\".");
                // A null line marks the end of a stream, and the first one from either stream is
                // taken as the end of the program.
                if (line is null)
                    throw new InvalidOperationException($"The program ended by itself after \"{last}\".");
                if (!read(line))
                    return;
                last = line;
            }
        }
        finally
        {
            process.Kill();
            // Callers may delete the program's data folder right afterwards, so the process must
            // be gone by then.
            process.WaitForExit();
        }
    }

    /// <summary>Lets a <see cref="Visitor"/> into the program and prints the figures that it tells.</summary>
    public static void Visit(string way, params string[] arguments) =>
        Run(
            arguments,
            line =>
            {
                // Unmarked lines are the program's own output and are skipped. The bare mark ends
                // the visit, and this must be checked before a line is printed as a figure.
                if (!line.StartsWith(Visitor.Mark, StringComparison.Ordinal))
                    return true;
                if (line == Visitor.Mark)
                    return false;
                if (line.StartsWith(Visitor.BrokenOff, StringComparison.Ordinal))
                    throw new InvalidOperationException(line[Visitor.BrokenOff.Length..]);
                // drawing in software takes all cores: on a busy machine the figures say less
                var load = File.ReadAllText("/proc/loadavg").Split(' ')[0];
                Console.WriteLine($"  {line[Visitor.Mark.Length..]} (load {load})");
                return true;
            },
            way
        );

    private static string Build()
    {
        Console.WriteLine("Building the program…");
        var project = Path.Combine(Repository, "src", "Desktop");
        using var build = Process.Start("dotnet", ["publish", project, "-v", "q", "-clp:NoSummary"]);
        build.WaitForExit();
        if (build.ExitCode != 0)
            throw new InvalidOperationException("The program could not be built.");
        // No output folder is passed to the command, so this path depends on the project's own
        // publish settings.
        return Path.Combine(project, "bin", "publish", "Zorvishek.Desktop");
    }
}
