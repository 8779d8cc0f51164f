using System.Diagnostics;
using Xunit;
using Zorvishek.School.Tests;

namespace Zorvishek.Window.Tests;

public sealed class BrokenDriverTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("driver").FullName;

    public void Dispose() => TestFolder.Delete(_folder);

    [Theory]
    [InlineData("SDL_OPENGL_LIBRARY", "missing")]
    [InlineData("LIBGL_ALWAYS_INDIRECT", "1")] // the X server refuses the driver's requests
    public void TheDesktopTellsWhyNoWindowOpens(string setting, string value)
    {
        VirtualScreen.StartIfNeeded();
        var sender = Path.Combine(_folder, "notify-send");
        File.WriteAllText(sender, "#!/bin/sh\necho \"$@\"");
        File.SetUnixFileMode(sender, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        var program = AppContext.BaseDirectory.Replace("tests/Window.Tests", "src/Desktop") + "Zorvishek.Desktop";
        var start = new ProcessStartInfo("timeout", ["60", program, "--data", Path.Combine(_folder, "data")])
        {
            Environment = { [setting] = value, ["PATH"] = _folder },
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };

        using var process = Process.Start(start)!;
        Assert.Contains("драйвер видеокарты", process.StandardOutput.ReadToEnd());
        process.WaitForExit();
        Assert.Equal(1, process.ExitCode);
    }
}
