using Microsoft.Xna.Framework;
using Zorvishek.Engine;

namespace Zorvishek.School.WorkDesk;

/// <summary>One week's page: the road and the stops on it. Its land lies below all roads, for it blends with the next one.</summary>
public sealed class RoadPage : Node
{
    private const float DrawnWidth = 1920;

    private readonly RoadLayout _layout;
    private readonly IconNode _road;
    private readonly Node _stops;
    private bool _isPrepared;

    public RoadPage(RoadLayout layout)
    {
        _layout = layout;
        Land = new LandNode(layout.Land) { Active = false };
        _road = Add(new IconNode(layout.Road) { Active = false });
        _stops = Add(new Node { Active = false });
        Stops = [.. layout.Stops.Select(_ => new StopNode())];
        // an upper stop's caption lies behind the stars of a lower one
        foreach (var (stop, _) in Stops.Zip(layout.Stops).OrderByDescending(pair => pair.Second.Y))
            _stops.Add(stop);
        Stops[0].RabbitIsOnTheRight = true; // on its left the page ends
    }

    public LandNode Land { get; }

    /// <summary>In the order of the road.</summary>
    public IReadOnlyList<StopNode> Stops { get; }

    public bool ShowsStops
    {
        set => _stops.Active = value;
    }

    /// <summary>Puts the page beside or into what is seen of the road.</summary>
    public void Stand(float x, bool isSeen)
    {
        Place = Land.Place = new Vector2(x, 0);
        if (Active != isSeen)
            Active = isSeen;
        if (Land.Active != (isSeen && _isPrepared))
            Land.Active = isSeen && _isPrepared;
    }

    /// <summary>Brings the scenery, which is too large to be read within a frame.</summary>
    public async Task Prepare()
    {
        await Task.WhenAll(
            Theme.Current.Picture(_layout.Land).Prepare(),
            Theme.Current.Picture(_layout.Road).Prepare()
        );
        _isPrepared = true;
        Land.Active = Active;
        _road.Active = true;
    }

    protected override void SizeChildren()
    {
        if (Parent is not { } strip)
            return;

        // a wide window sees the land larger, but the road must reach both edges at the same height
        Size = Land.Size = strip.Size;
        var stretch = Size.X / DrawnWidth;
        _road.Scale = new Vector2(stretch, 1);
        foreach (var (stop, place) in Stops.Zip(_layout.Stops))
            stop.Place = place * new Vector2(stretch, 1);
    }
}
