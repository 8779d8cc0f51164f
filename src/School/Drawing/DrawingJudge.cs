using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>An area of a reference picture that is judged by itself.</summary>
public sealed record CheckZone(Pixels Reference, Rectangle Area);

/// <summary>What a look at the drawing found, zone by zone.</summary>
/// <param name="DrawedPoints">Painted pixels in all of the drawing.</param>
/// <param name="AllPoints">Of the drawing, painted or not.</param>
public sealed record DrawingResults(
    IReadOnlyList<(ColoringResultSearcher Searcher, FieldResults Found)> Zones,
    int DrawedPoints,
    int AllPoints
)
{
    /// <summary>Painted pixels that lie clear of all fields, where the judge knows a rim around these.</summary>
    public int PointsBeside { get; init; }

    /// <summary>The drawing without them.</summary>
    public Pixels? Clean { get; init; }
}

/// <summary>Measures the drawings of one attempt on workers. Everything that an answer tells comes from one and the same drawing.</summary>
public sealed class DrawingJudge
{
    private readonly CancellationTokenSource _stopped = new();
    private readonly Task<(ColoringResultSearcher[] Searchers, Surroundings? Fields)> _zones;
    private readonly Color _backgroundColor;

    /// <param name="anyColor">Fields count as painted in whatever colour.</param>
    /// <param name="rim">How far beside the fields paint is no mistake, as a share of the sheet's height.</param>
    public DrawingJudge(
        IReadOnlyList<CheckZone> zones,
        Color maskColor,
        Color backgroundColor,
        bool anyColor,
        float rim = 0
    )
    {
        _backgroundColor = backgroundColor;
        _zones = Task.Run(() =>
        {
            var searchers = zones
                .AsParallel()
                .AsOrdered()
                .Select(zone => new ColoringResultSearcher(
                    zone.Reference,
                    zone.Area,
                    maskColor,
                    backgroundColor,
                    anyColor
                ))
                .ToArray();
            var (width, height) = (zones[0].Reference.Width, zones[0].Reference.Height);
            var fields = searchers.SelectMany(searcher => searcher.Fields);
            return (searchers, rim > 0 ? new Surroundings(fields, width, height, (int)(rim * height)) : null);
        });
    }

    /// <exception cref="OperationCanceledException">Nobody waits for the answer any more.</exception>
    public async Task<DrawingResults> Measure(Pixels drawing)
    {
        var (searchers, fields) = await _zones;
        var results = await Task.Run(() => Measure(searchers, fields, drawing), _stopped.Token);
        _stopped.Token.ThrowIfCancellationRequested();
        return results;
    }

    /// <summary>No answer comes after this.</summary>
    public void Stop() => _stopped.Cancel();

    private DrawingResults Measure(ColoringResultSearcher[] searchers, Surroundings? fields, Pixels drawing)
    {
        var beside = 0;
        return new(
            [.. searchers.Select(searcher => (searcher, searcher.Measure(drawing, _stopped.Token)))],
            ColoringResultSearcher.CountDrawed(drawing, _backgroundColor),
            drawing.Data.Length
        )
        {
            Clean = fields?.Clean(drawing, _backgroundColor, out beside),
            PointsBeside = beside,
        };
    }
}
