/*
 * Compares the record codec with the runtime's formatter by writing an object to bytes and reading
 * it back. One category takes a game made of many small objects, the other a picture that is
 * nearly all one byte array. In both the runtime's formatter is the baseline, so the ratios are
 * relative to it.
 */
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Jobs;
using BenchmarkDotNet.Running;
using BenchmarkDotNet.Toolchains.InProcess.Emit;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.Records.Tests;

namespace Zorvishek.Benchmarks;

/// <summary>A game that names 40 pictures, and one picture of 1 MB, beside the runtime's own formatter.</summary>
[MemoryDiagnoser]
[GroupBenchmarksBy(BenchmarkLogicalGroupRule.ByCategory)]
[CategoriesColumn]
public class GraphBenchmarks
{
    /// <summary>
    /// The benchmarks run inside this process instead of in a project built for them, and the short
    /// job makes few iterations, so small differences say little.
    /// </summary>
    public static void Print() =>
        BenchmarkRunner.Run<GraphBenchmarks>(
            DefaultConfig.Instance.AddJob(Job.ShortRun.WithToolchain(InProcessEmitToolchain.Instance))
        );

    private readonly RecordCodec _codec = new(new RecordClasses(typeof(SampleGame).Assembly));
    private readonly RuntimeFormatter _runtime = new(typeof(ContentData).Assembly, typeof(SampleGame).Assembly)
    {
        Surrogates = new RuntimeSurrogates(),
    };
    private readonly TextureData _picture = new() { ID = 1, data = new byte[1 << 20] };
    private SampleGame _game = null!;

    [GlobalSetup]
    public void Store()
    {
        var places = Enumerable.Range(0, 40).Select(i => new Place(i, i)).ToList();
        // The five lists in ItemsOf share out the numbers 0 to 39, eight to each: key 2 holds 16
        // to 23.
        _game = new SampleGame
        {
            ID = 1,
            Name = "Звери",
            Pictures = [.. Enumerable.Range(1, 40).Select(id => new TextureData { ID = id })],
            Places = places,
            ItemsOf = Enumerable.Range(0, 5).ToDictionary(i => i, i => Enumerable.Range(i * 8, 8).ToList()),
        };
    }

    /// <summary>
    /// The object is returned so that the work cannot be optimised away.
    /// </summary>
    [Benchmark, BenchmarkCategory("write and read a game")]
    public object Game() => _codec.Read(GraphWriter.ToBytes(_codec.ToGraph(_game)), 1);

    [Benchmark(Baseline = true), BenchmarkCategory("write and read a game")]
    public object GameByRuntime() => _runtime.Read(_runtime.Write(_game));

    [Benchmark, BenchmarkCategory("write and read a picture")]
    public object Picture() => _codec.Read(GraphWriter.ToBytes(_codec.ToGraph(_picture)), 1);

    [Benchmark(Baseline = true), BenchmarkCategory("write and read a picture")]
    public object PictureByRuntime() => _runtime.Read(_runtime.Write(_picture));
}
