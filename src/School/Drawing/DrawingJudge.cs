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
);

/// <summary>Measures the drawings of one attempt on workers. Everything that an answer tells comes from one and the same drawing.</summary>
public sealed class DrawingJudge
{
    private readonly CancellationTokenSource _stopped = new();
    private readonly Task<ColoringResultSearcher[]> _searchers;
    private readonly Color _backgroundColor;

    /// <param name="anyColor">Fields count as painted in whatever colour.</param>
    public DrawingJudge(IReadOnlyList<CheckZone> zones, Color maskColor, Color backgroundColor, bool anyColor)
    {
        _backgroundColor = backgroundColor;
        _searchers = Task.Run(() =>
            zones
                .AsParallel()
                .AsOrdered()
                .Select(zone => new ColoringResultSearcher(
                    zone.Reference,
                    zone.Area,
                    maskColor,
                    backgroundColor,
                    anyColor
                ))
                .ToArray()
        );
    }

    /// <exception cref="OperationCanceledException">Nobody waits for the answer any more.</exception>
    public async Task<DrawingResults> Measure(Pixels drawing)
    {
        var searchers = await _searchers;
        var results = await Task.Run(() => Measure(searchers, drawing), _stopped.Token);
        _stopped.Token.ThrowIfCancellationRequested();
        return results;
    }

    /// <summary>No answer comes after this.</summary>
    public void Stop() => _stopped.Cancel();

    private DrawingResults Measure(ColoringResultSearcher[] searchers, Pixels drawing) =>
        new(
            [.. searchers.Select(searcher => (searcher, searcher.Measure(drawing, _stopped.Token)))],
            ColoringResultSearcher.CountDrawed(drawing, _backgroundColor),
            drawing.Data.Length
        );
}
