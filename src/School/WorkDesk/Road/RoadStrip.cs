using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// The weeks side by side. There are four pages, and each shows every fourth week: no more than two are ever seen.
/// </summary>
public sealed class RoadStrip : Node
{
    public RoadStrip()
    {
        Anchors = Anchors.Fill;
        LetsTapsSlip = true;
        var lands = Add(new Node());
        Pages = [.. RoadLayout.All.Select(layout => Add(new RoadPage(layout)))];
        for (var i = 0; i < Pages.Count; i++)
        {
            var land = lands.Add(Pages[i].Land);
            land.OnTheLeft = Pages[(i + Pages.Count - 1) % Pages.Count].Land;
            land.OnTheRight = Pages[(i + 1) % Pages.Count].Land;
        }
    }

    /// <summary>The layouts in their order: the first is that of week 1, 5, 9 and so on.</summary>
    public IReadOnlyList<RoadPage> Pages { get; }

    /// <summary>Which week is seen; between two whole numbers, parts of two are.</summary>
    public float Week
    {
        get;
        set
        {
            field = value;
            PlacePages();
        }
    } = 1;

    /// <summary>Without them there is only the land.</summary>
    public bool ShowsStops
    {
        set
        {
            foreach (var page in Pages)
                page.ShowsStops = value;
        }
    }

    public RoadPage PageOf(int week) => Pages[((week - 1) % Pages.Count + Pages.Count) % Pages.Count];

    protected override bool IsHit(Vector2 point) => Area.Contains(point);

    protected override void PlaceChildren() => PlacePages();

    private void PlacePages()
    {
        var first = (int)MathF.Floor(Week);
        var (left, right) = (PageOf(first), PageOf(first + 1));
        foreach (var page in Pages)
        {
            var isRight = page == right;
            page.Stand((first - Week + (isRight ? 1 : 0)) * Size.X, page == left || isRight && Week > first);
        }
    }
}
