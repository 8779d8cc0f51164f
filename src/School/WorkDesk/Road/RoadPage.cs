using Microsoft.Xna.Framework;
using Zorvishek.Engine;

namespace Zorvishek.School.WorkDesk;

/// <summary>One week's page: a land, the road through it and the stops on the road.</summary>
public sealed class RoadPage : Node
{
    private const float DrawnWidth = 1920;

    private readonly RoadLayout _layout;
    private readonly IconNode _land;
    private readonly IconNode _road;
    private readonly Node _stops;

    public RoadPage(RoadLayout layout)
    {
        _layout = layout;
        _land = Add(new IconNode(layout.Land) { Active = false });
        _road = Add(new IconNode(layout.Road) { Active = false });
        _stops = Add(new Node { Active = false });
        Stops = [.. layout.Stops.Select(_ => new StopNode())];
        // an upper stop's caption lies behind the stars of a lower one
        foreach (var (stop, _) in Stops.Zip(layout.Stops).OrderByDescending(pair => pair.Second.Y))
            _stops.Add(stop);
        Stops[0].RabbitIsOnTheRight = true; // on its left the page ends
    }

    /// <summary>In the order of the road.</summary>
    public IReadOnlyList<StopNode> Stops { get; }

    public bool ShowsStops
    {
        set => _stops.Active = value;
    }

    /// <summary>Brings the land, which is too large to be read within a frame.</summary>
    public async Task Prepare()
    {
        await Task.WhenAll(
            Theme.Current.Picture(_layout.Land).Prepare(),
            Theme.Current.Picture(_layout.Road).Prepare()
        );
        _land.Active = _road.Active = true;
    }

    protected override void SizeChildren()
    {
        if (Parent is not { } strip)
            return;

        // a wide window sees the land larger, but the road must reach both edges at the same height
        Size = strip.Size;
        var stretch = Size.X / DrawnWidth;
        _land.Scale = new Vector2(Math.Max(stretch, Size.Y / _land.Size.Y));
        _road.Scale = new Vector2(stretch, 1);
        foreach (var (stop, place) in Stops.Zip(_layout.Stops))
            stop.Place = place * new Vector2(stretch, 1);
    }
}
