using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Tests.Engine;

public sealed class WorldCameraTests
{
    [Theory]
    [InlineData(0, 0, 1, 1, 0)]
    [InlineData(90, 1, 0, 0, -1)]
    [InlineData(180, 0, -1, -1, 0)]
    [InlineData(270, -1, 0, 0, 1)]
    [InlineData(225, -0.7071f, -0.7071f, -0.7071f, 0.7071f)] // the room's own view
    public void TheWorldIsNotMirrored(float yaw, float aheadX, float aheadZ, float rightX, float rightZ)
    {
        var camera = new WorldCamera
        {
            Yaw = yaw,
            Place = new(3, 4, 5),
            Window = new(100, 50, 800, 400),
        };

        Assert.True(Vector3.Distance(new(aheadX, 0, aheadZ), camera.Forward) < 0.001f);

        // 5 to the right is half of the half width of 10; 2.5 up is half of the half height
        var seen = camera.Place + 10 * camera.Forward + 5 * new Vector3(rightX, 0, rightZ) + 2.5f * Vector3.Up;
        AssertNear(new(0.75f, 0.75f), camera.ToViewport(seen));
        AssertNear(new(480, 270), camera.ToCanvas(seen, new(1920, 1080)));
        AssertNear(new(700, 150), camera.ToScreen(seen));
    }

    [Fact]
    public void APixelsRayMeetsThePointThatIsSeenThere()
    {
        var camera = new WorldCamera
        {
            Yaw = 225,
            Pitch = 30,
            Place = new(12.5f, 20, 12.5f),
            Window = new(0, 0, 1280, 800),
        };
        var point = new Vector3(4, 0, 7);

        var ray = camera.RayThrough(camera.ToScreen(point));
        var floor = ray.Position + ray.Direction * (-ray.Position.Y / ray.Direction.Y);

        Assert.True(Vector3.Distance(point, floor) < 0.01f, floor.ToString());
    }

    private static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.01f, $"expected {expected}, got {actual}");
}
