using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Zorvishek.Window.Tests;

/// <summary>A screen in memory for machines without one, gone with the test run.</summary>
internal static partial class VirtualScreen
{
    private static bool s_started;

    public static void StartIfNeeded()
    {
        if (s_started)
            return;

        s_started = true;
        setenv("ALSOFT_DRIVERS", "null", 0);
        if (Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 })
            return;

        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -nolisten tcp -screen 0 1920x1200x24")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        var screen = Process.Start(start)!;
        screen.ErrorDataReceived += (_, _) => { };
        screen.BeginErrorReadLine();
        var display = screen.StandardOutput.ReadLine();
        if (string.IsNullOrEmpty(display))
            throw new InvalidOperationException("Xvfb did not start.");

        AppDomain.CurrentDomain.ProcessExit += (_, _) => screen.Kill();
        setenv("DISPLAY", ":" + display, 1);
        Environment.SetEnvironmentVariable("DISPLAY", ":" + display); // for the programs that we start
    }

    // the window library reads the process's own environment, which the runtime only copies
    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int setenv(string name, string value, int overwrite);
}
