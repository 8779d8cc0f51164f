using Zorvishek.Engine;

namespace Zorvishek.School.Tests.Home;

internal static class MainThreadLoop
{
    /// <summary>Plays a test as the program runs: on one thread, to which every await returns.</summary>
    public static void Play(this MainThread thread, Func<Task> test)
    {
        var before = SynchronizationContext.Current;
        thread.Adopt();
        try
        {
            var playing = test();
            while (!playing.IsCompleted)
            {
                thread.RunQueued();
                Thread.Sleep(1);
            }
            playing.GetAwaiter().GetResult();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }
}
