/*
 * Lays a grid over the floor and before the two walls, and shows it while the manipulator reports
 * a replacement. The constructor adds three hidden quads to the view. OnFrame compares the
 * manipulator's state with what is visible and, when they differ, measures the room again,
 * stretches the quads to it and switches them. Dispose frees the meshes.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>Shows the edges of the tiles while one of them is to be replaced.</summary>
public sealed class RoomFloorAndWallsOutliner : IFrameStep, IDisposable
{
    /// <summary>The floor that is seen, and a little above it.</summary>
    private const float Floor = 1.03f;
    private const float RoomHeight = 6;

    /// <summary>Cells begin half a unit before their middle; the walls' faces are there, too.</summary>
    private const float Edge = -0.5f;
    /// <summary>
    /// A little in front of the wall's face, because surfaces in the same plane would flicker.
    /// </summary>
    private const float BeforeWall = Edge + 0.03f;

    private readonly IRoomManipulator _manipulator;
    private readonly IRoomStorage _storage;
    /// <summary>
    /// The order of the axes sets the visible side: Backward × Right points up, and the two walls'
    /// quads face into the room likewise.
    /// </summary>
    private readonly Mesh _flat = Quad(Vector3.Backward, Vector3.Right);
    private readonly Mesh _alongX = Quad(Vector3.Right, Vector3.Up);
    private readonly Mesh _alongZ = Quad(Vector3.Up, Vector3.Backward);
    /// <summary>
    /// One for each quad, since their tile counts differ.
    /// </summary>
    private readonly Material[] _materials;
    private readonly Node _floor;
    private readonly Node _xWall;
    private readonly Node _zWall;

    public RoomFloorAndWallsOutliner(WorldView view, IRoomManipulator manipulator, IRoomStorage storage)
    {
        (_manipulator, _storage) = (manipulator, storage);
        _materials = [.. Enumerable.Range(0, 3).Select(_ => new Material(Shader.Find("Game/TileGrid")!))];
        _floor = view.Root.Add(new Node { Renderer = new MeshRenderer(_flat, _materials[0]), Active = false });
        _xWall = view.Root.Add(new Node { Renderer = new MeshRenderer(_alongX, _materials[1]), Active = false });
        _zWall = view.Root.Add(new Node { Renderer = new MeshRenderer(_alongZ, _materials[2]), Active = false });
    }

    public void Dispose()
    {
        _flat.Dispose();
        _alongX.Dispose();
        _alongZ.Dispose();
    }

    void IFrameStep.OnFrame()
    {
        var (onFloor, onWalls) = (
            _manipulator.IsFloorReplacementInProgress(),
            _manipulator.IsWallReplacementInProgress()
        );
        // One wall speaks for both, as they are always switched together. Sizes are therefore read
        // when a grid appears or goes, not on each frame.
        if (onFloor == _floor.Active && onWalls == _xWall.Active)
            return;
        _storage.GetSize(out var width, out var length);
        _storage.GetFloorAndWallsTileSize(out var floorTile, out var wallTile);
        // This quad has u along z, so the count along the length comes first: width 10, length 8
        // and tiles of 2 give (4, 5).
        Lay(
            _floor,
            _materials[0],
            new(Edge, Floor, Edge),
            new(width, 1, length),
            new(length / floorTile, width / floorTile)
        );
        // The pattern fits the height once and repeats along the wall only: width 10 with tiles of
        // 2 gives (5, 1).
        Lay(_xWall, _materials[1], new(Edge, Floor, BeforeWall), new(width, RoomHeight, 1), new(width / wallTile, 1));
        // Here u runs upwards, so the two counts change places.
        Lay(_zWall, _materials[2], new(BeforeWall, Floor, Edge), new(1, RoomHeight, length), new(1, length / wallTile));
        _floor.Active = onFloor;
        _xWall.Active = _zWall.Active = onWalls;
    }

    /// <summary>
    /// The quads have sides of 1 and begin at their origin, so the scale is the size itself and the
    /// position is the corner, not the middle.
    /// </summary>
    private static void Lay(Node node, Material material, Vector3 corner, Vector3 size, Vector2 tiles)
    {
        (node.LocalPosition, node.LocalScale) = (corner, size);
        material.Set("_TileSize", new Vector4(tiles, 0, 0));
    }

    /// <summary>From the origin along two axes, of length 1, with the first along u. Seen from where u × v points.</summary>
    private static Mesh Quad(Vector3 u, Vector3 v) =>
        new([Vector3.Zero, u, u + v, v], [Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY], [0, 1, 2, 0, 2, 3]);
}
