using System.Reflection;
using Myra;
using Zorvishek.Benchmarks;
using Zorvishek.Engine.Window;

/// <summary>
/// The runtime calls this in the program's own process when DOTNET_STARTUP_HOOKS names this assembly: so the figures
/// are those of the very program that <c>./play</c> starts.
/// </summary>
internal static class StartupHook
{
    public static void Initialize() => new Thread(WaitForWindow) { IsBackground = true }.Start();

    private static void WaitForWindow()
    {
        // the toolkit's own getter throws while there is no window
        var game = typeof(MyraEnvironment).GetField("_game", BindingFlags.NonPublic | BindingFlags.Static)!;
        ProgramWindow? window;
        while ((window = game.GetValue(null) as ProgramWindow)?.CurrentRun is null)
            Thread.Sleep(10);
        window.CurrentRun.MainThread.Post(() => new Visitor(window, window.CurrentRun).Play());
    }
}
