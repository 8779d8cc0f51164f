using Microsoft.Xna.Framework;

namespace Zorvishek.School.WorkDesk;

/// <summary>A land and the stops of the road through it, counted from the middle of the page with y up.</summary>
public sealed record RoadLayout(string Land, string Road, IReadOnlyList<Vector2> Stops)
{
    public static IReadOnlyList<RoadLayout> All { get; } =
    [
        new(
            "week-1-meadow",
            "road-1",
            [new(-630, -150), new(-375, 190), new(-110, -150), new(145, 190), new(405, -150), new(650, 190)]
        ),
        new(
            "week-2-forest",
            "road-2",
            [new(-640, 190), new(-385, -150), new(-125, 190), new(135, -150), new(390, 190), new(645, -150)]
        ),
        new(
            "week-3-sea",
            "road-3",
            [new(-660, -160), new(-480, 165), new(-145, 205), new(185, 205), new(510, 165), new(680, -160)]
        ),
        new(
            "week-4-snow",
            "road-4",
            [new(-660, 190), new(-490, -135), new(-160, -175), new(170, -175), new(500, -135), new(670, 190)]
        ),
    ];
}
