using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Drawing;

/// <summary>An area of a reference picture that is judged by itself.</summary>
/// <param name="Reach">A line that passes a field by so many pixels was meant for it.</param>
public sealed record CheckZone(Pixels Reference, Rectangle Area, int Reach = 0);

/// <summary>What a look at a drawing found, zone by zone.</summary>
/// <param name="Strays">Which of its pixels are painted in a colour that belongs nowhere near.</param>
public sealed record DrawingResults(IReadOnlyList<FieldResults> Zones, Pixels Drawing, bool[] Strays)
{
    public int AllStraysCount { get; } = Strays.Count(isStray => isStray);

    /// <summary>What is painted on some of the fields and in a rim around them.</summary>
    /// <param name="rim">As a share of the sheet's height.</param>
    public Pixels PaintOn(IEnumerable<Field> fields, float rim, Color backgroundColor)
    {
        var paint = Drawing.Clone();
        var around = new Surroundings(fields, paint.Width, paint.Height, (int)(rim * paint.Height), anyColor: true);
        foreach (var (i, isStray) in around.FindStrays(paint, backgroundColor).Index())
        {
            if (isStray)
                paint.Data[i] = backgroundColor;
        }
        return paint;
    }
}

/// <summary>Measures the drawings of one attempt on workers. Everything that an answer tells comes from one and the same drawing.</summary>
public sealed class DrawingJudge
{
    private readonly CancellationTokenSource _stopped = new();
    private readonly Task<(ColoringResultSearcher[] Searchers, Surroundings Fields)> _zones;
    private readonly Color _backgroundColor;

    /// <param name="anyColor">Fields count as painted in whatever colour.</param>
    /// <param name="rim">How far beside the fields paint is no mistake, as a share of the sheet's height.</param>
    public DrawingJudge(
        IReadOnlyList<CheckZone> zones,
        Color maskColor,
        Color backgroundColor,
        bool anyColor,
        float rim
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
                    anyColor,
                    zone.Reach
                ))
                .ToArray();
            var (width, height) = (zones[0].Reference.Width, zones[0].Reference.Height);
            var fields = searchers.SelectMany(searcher => searcher.Fields);
            return (searchers, new Surroundings(fields, width, height, (int)(rim * height), anyColor));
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

    private DrawingResults Measure(ColoringResultSearcher[] searchers, Surroundings fields, Pixels drawing)
    {
        var strays = fields.FindStrays(drawing, _backgroundColor);
        return new([.. searchers.Select(one => one.Measure(drawing, strays, _stopped.Token))], drawing, strays);
    }
}
