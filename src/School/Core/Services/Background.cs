using System.Runtime.CompilerServices;

namespace Zorvishek.School.Core;

public static class Background
{
    /// <summary>For work that nobody awaits: its failure is logged instead of lost.</summary>
    public static async void Unawaited(this Task work)
    {
        try
        {
            await work;
        }
        catch (Exception e)
        {
            Logger.LogException(e);
        }
    }

    /// <summary>Waits for it, whatever becomes of it: its failure is for somebody else.</summary>
    public static ConfiguredTaskAwaitable Ended(this Task work) =>
        work.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
}
