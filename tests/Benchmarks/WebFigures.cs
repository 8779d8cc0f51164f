/*
 * Measures on a bare main thread, without a window, what web requests cost the frames. Print sets
 * up an ApiService against a local server, then uses Frames three times for figures: with a
 * request in each frame, with nothing to do, and with one large answer under way. Frames plays the
 * part of the program's loop: it runs what is queued for the main thread, starts the work and
 * sleeps until the next frame is due.
 */
using System.Diagnostics;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.Benchmarks;

/// <summary>What a request costs the frame that sends it, and what a large answer costs the frames meanwhile.</summary>
internal static class WebFigures
{
    public static void Print()
    {
        ProgramLog.Output = (_, _) => { };
        var main = new MainThread();
        main.Adopt();
        using var server = new PlainServer();
        var settings = ApiSettings.Load(Assets.At("settings"));
        settings.ServerUrl = server.Url;
        var reports = new CrashReports();
        using var api = new ApiService(settings, new Online(), main, reports, new CurrentCore(reports));

        var form = new Form
        {
            { "lesson_number", 1 },
            { "game_data_id", 70 },
            { "child_id", 5 },
        };
        // A second of requests whose times are thrown away, so that the first calls, slowed by
        // compiling, stay out of the mean.
        Frames(main, seconds: 1, () => api.SendRequest<BaseResponse>(ApiMethodType.COMPLETED_LESSON_STORE, form));
        var requests = Frames(
            main,
            seconds: 3,
            () => api.SendRequest<BaseResponse>(ApiMethodType.COMPLETED_LESSON_STORE, form)
        );
        var mean = requests.Average(f => f.Work);
        Console.WriteLine(
            $"a request in every frame: {mean:F3} ms of main-thread time, {requests.Max(f => f.Work):F3} at most"
        );

        var idle = Frames(main, seconds: 3, null);
        server.AnswerLength = 20_000_000;
        var arrived = 0;
        var sent = false;
        // Only the first frame sends. Once sets the flag before its first await, so the next frame
        // already sees it.
        var large = Frames(main, seconds: 3, () => sent ? null : Once());
        Console.WriteLine(
            $"an answer of {arrived / 1_000_000} MB: longest frame {large.Max(f => f.Length):F1} ms, without it {idle.Max(f => f.Length):F1} ms"
        );

        async Task Once()
        {
            sent = true;
            var answer = await api.SendRequest<Response<List<GameDataGetResponse>>>(
                ApiMethodType.GAME_DATA_GET_MANY_NEW,
                "{}"
            );
            // Stays 0 if the answer does not come within the 3 s; the line then says 0 MB.
            arrived = answer!.Data![0].Binary!.Length;
        }
    }

    /// <summary>Frames of 1/60 s: how long each took, and how much of it was work.</summary>
    private static List<(double Length, double Work)> Frames(MainThread main, int seconds, Func<Task?>? work)
    {
        var frames = new List<(double, double)>(seconds * 60);
        var time = Stopwatch.StartNew();
        for (var i = 0; i < seconds * 60; i++)
        {
            var start = time.Elapsed;
            // Belongs to the measured work, since what answers leave for the main thread is run
            // here.
            main.RunQueued();
            if (work?.Invoke() is { } task)
                Await(task);
            var worked = time.Elapsed - start;
            // The due time counts from the start of the loop, so delays do not add up. If the
            // first frame takes 30 ms, the second sleeps only until 33.3 ms and is about 3 ms
            // long.
            var left = TimeSpan.FromSeconds((i + 1) / 60.0) - time.Elapsed;
            if (left > TimeSpan.Zero)
                Thread.Sleep(left);
            frames.Add(((time.Elapsed - start).TotalMilliseconds, worked.TotalMilliseconds));
        }
        return frames;
    }

    /// <summary>
    /// As async void it lets a failed request surface as an unhandled exception instead of staying
    /// unseen in its task.
    /// </summary>
    private static async void Await(Task task) => await task;

    private sealed class Online : INetwork
    {
        public bool IsAvailable => true;
        public bool IsServerSilent { get; set; }
    }
}
