using Microsoft.Xna.Framework;
using Zorvishek.Engine;

namespace Zorvishek.School.WorkDesk;

/// <summary>
/// The weeks side by side. There are four pages, and each shows every fourth week: no more than two are ever seen.
/// </summary>
public sealed class RoadStrip : Node
{
    public RoadStrip()
    {
        Anchors = Anchors.Fill;
        Pages = [.. RoadLayout.All.Select(layout => Add(new RoadPage(layout)))];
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
            var isSeen = page == left || page == right && Week > first;
            if (page.Active != isSeen)
                page.Active = isSeen;
        }
        left.Place = new Vector2((first - Week) * Size.X, 0);
        right.Place = left.Place + new Vector2(Size.X, 0);
    }
}
