using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Tests.Home;

internal static class MainThreadLoop
{
    /// <summary>Plays a test as the program runs: on one thread, to which every await returns.</summary>
    public static Task Play(Func<Task> test)
    {
        var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        new Thread(() => done.SetFromTask(Run(test))) { IsBackground = true }.Start();
        return done.Task;
    }

    private static Task Run(Func<Task> test)
    {
        var thread = new MainThread();
        thread.Adopt();
        var playing = test();
        while (!playing.IsCompleted)
        {
            thread.RunQueued();
            Thread.Sleep(1);
        }
        return playing;
    }
}
