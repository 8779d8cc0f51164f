using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.WorkDesk;

/// <summary>One week's page: a land with its road, and the stops on the road.</summary>
public sealed class RoadPage : Node
{
    private readonly RoadLayout _layout;
    private readonly Node _stops;
    private bool _isPrepared;

    public RoadPage(RoadLayout layout)
    {
        _layout = layout;
        Land = new LandNode(layout.Picture) { Active = false };
        _stops = Add(new Node { Active = false });
        Stops = [.. layout.Stops.Select(_ => new StopNode())];
        // an upper stop's caption lies behind the stars of a lower one
        foreach (var (stop, _) in Stops.Zip(layout.Stops).OrderByDescending(pair => pair.Second.Y))
            _stops.Add(stop);
        Stops[0].RabbitIsOnTheRight = true; // on its left the page ends
    }

    /// <summary>Stands below all pages, for its colours run into the next one's.</summary>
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
        await Theme.Current.Picture(_layout.Picture).Prepare();
        _isPrepared = true;
        Land.Active = Active;
    }

    protected override void SizeChildren()
    {
        if (Parent is not { } strip)
            return;

        Size = Land.Size = strip.Size;
        foreach (var (stop, place) in Stops.Zip(_layout.Stops))
            stop.Place = place * Land.Enlarged;
    }
}
