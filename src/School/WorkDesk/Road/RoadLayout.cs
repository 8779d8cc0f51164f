using Microsoft.Xna.Framework;

namespace Zorvishek.School.WorkDesk;

/// <summary>A land and the stops of the road through it, counted from its middle with y up. They are drawn 1920 wide.</summary>
public sealed record RoadLayout(string Picture, IReadOnlyList<Vector2> Stops)
{
    public static IReadOnlyList<RoadLayout> All { get; } =
    [
        new("road-1", [new(-630, -150), new(-375, 190), new(-110, -150), new(145, 190), new(405, -150), new(650, 190)]),
        new("road-2", [new(-640, 190), new(-385, -150), new(-125, 190), new(135, -150), new(390, 190), new(645, -150)]),
        new("road-3", [new(-660, -160), new(-480, 165), new(-145, 205), new(185, 205), new(510, 165), new(680, -160)]),
        new(
            "road-4",
            [new(-660, 190), new(-490, -135), new(-160, -175), new(170, -175), new(500, -135), new(670, 190)]
        ),
    ];
}
