using System.Diagnostics;
using System.Runtime.CompilerServices;
using Zorvishek.Backend;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.Benchmarks;

/// <summary>A week's pictures that the device holds already, checked against the real back end.</summary>
public static class ContentFigures
{
    private const int Count = 300;
    private const int Size = 100_000;
    private const string Tag = "figures";
    private static readonly TimeSpan s_longestWait = TimeSpan.FromMinutes(1);
    private static readonly SignInDevice _device = new("push", "Linux", "6", "PC");

    public static void Print()
    {
        var folder = Directory.CreateTempSubdirectory("content");
        try
        {
            Measure(folder.FullName);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static void Measure(string folder)
    {
        ProgramLog.Output = (_, _) => { };
        var mainThread = new MainThread();
        mainThread.Adopt();
        var server = Task.Run(() => LocalBackend.Start(new BackendOptions { DataFolder = folder })).Result;
        var settings = ApiSettings.Load(Assets.At("settings"));
        settings.ServerUrl = server.Address.ToString().TrimEnd('/');
        var reports = new CrashReports();
        using var api = new ApiService(settings, new Online(), mainThread, reports, new CurrentCore(reports));
        var codec = new RecordCodec(new RecordClasses());
        var files = new ContentFolder(new DataFolder(folder));
        using var cache = new ContentSaveLoader(
            api,
            codec,
            files,
            new SoundFiles(folder),
            reports,
            TimeProvider.System
        );

        var ids = Run(Store(api, codec)).Result;
        Run(cache.Load(ids)); // the first time all of it is sent
        var before = Settled();
        for (var run = 1; run <= 5; run++)
        {
            var (took, held) = Load();
            Console.WriteLine(
                $"content: {Count} cached records ready in {took:0} ms, at most {_longestFrame:0.0} ms of a frame, {_paused:0.0} ms of collections, "
                    + $"{held / 1e6:0.0} MB held, {(Settled() - before) / 1e6:0.0} MB after they are freed"
            );
        }
        Task.Run(async () => await server.DisposeAsync()).Wait();

        // A method of its own, so that nothing here still holds the records afterwards.
        [MethodImpl(MethodImplOptions.NoInlining)]
        (double Took, long Held) Load()
        {
            var start = Stopwatch.GetTimestamp();
            var pauses = GC.GetTotalPauseDuration();
            var load = Run(cache.Load(ids));
            var took = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            _paused = (GC.GetTotalPauseDuration() - pauses).TotalMilliseconds;
            if (load.Result.Count != Count)
                throw new InvalidOperationException($"Only {load.Result.Count} records came.");
            var held = Settled() - before;
            GC.KeepAlive(load);
            return (took, held);
        }

        Task<T> Run<T>(Task<T> work)
        {
            _longestFrame = 0;
            var time = Stopwatch.StartNew();
            while (!work.IsCompleted)
            {
                if (time.Elapsed > s_longestWait)
                    throw new TimeoutException($"The back end has not answered for {s_longestWait.TotalSeconds} s.");
                var frame = Stopwatch.GetTimestamp();
                mainThread.RunQueued();
                _longestFrame = Math.Max(_longestFrame, Stopwatch.GetElapsedTime(frame).TotalMilliseconds);
                Thread.Sleep(1);
            }
            return work;
        }
    }

    private static double _longestFrame;
    private static double _paused;

    private static async Task<List<int>> Store(ApiService api, RecordCodec codec)
    {
        await api.Login(ApiService.LoginAppType.Admin, "staff@example.test", "zorvishek-staff", _device);
        var random = new Random(1);
        var pictures = Enumerable.Range(0, Count).Select(i => new TextureData { Name = $"{i}", data = new byte[Size] });
        foreach (var some in pictures.Chunk(50))
        {
            foreach (var picture in some)
                random.NextBytes(picture.data!);
            await api.GameDataAddMany([
                .. some.Select(p => GameDataRequestData.Of(p, codec, [Tag], TextureData.MetaTags)),
            ]);
        }
        return [.. (await api.SearchGameDataByTags([Tag], [], isFullMatch: true, showTags: false))!.Select(r => r.Id)];
    }

    private static long Settled() => GC.GetTotalMemory(forceFullCollection: true);

    private sealed class Online : INetwork
    {
        public bool IsAvailable => true;
        public bool IsServerSilent { get; set; }
    }
}
