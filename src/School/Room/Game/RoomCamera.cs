using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// Moves the eye over the room: the floor stays under the finger that drags it, and a thing that is carried to the edge of
/// the picture takes the picture along.
/// </summary>
public sealed class RoomCamera : IRoomCamera, IFrameStep
{
    private const float EdgeSpeed = 10;

    /// <summary>Not quite the degrees of a radian, yet for the room's yaw the directions come out right.</summary>
    private const float YawFactor = 57.32484f;

    private readonly WorldView _view;
    private readonly RoomTools _tools;
    private readonly IRoomStorage _storage;
    private readonly FrameTimes _frames;
    private Vector3 _touchStart;
    private bool _doTouch;

    public RoomCamera(WorldView view, RoomTools tools, IRoomStorage storage, FrameTimes frames)
    {
        (_view, _tools, _storage, _frames) = (view, tools, storage, frames);
        var camera = view.Camera;
        (camera.Place, camera.Yaw, camera.Pitch, camera.Size) = (new(12.5f, 9.5f, 12.5f), 225, 35, 7.2f);
        (camera.Near, camera.Far) = (-100, 100); // it stands in the middle of a large room
    }

    private WorldCamera Camera => _view.Camera;

    public void GetPosition(out float x, out float y) => (x, y) = (Camera.Place.X, Camera.Place.Z);

    public void SetPosition(float x, float z) => Camera.Place = Camera.Place with { X = x, Z = z };

    /// <param name="pointer">In pixels from the window's upper left corner.</param>
    public void Press(Vector2 pointer)
    {
        _touchStart = CursorToWorld(pointer);
        _doTouch = true;
    }

    public void Drag(Vector2 pointer)
    {
        if (!_doTouch || IsResting())
            return;
        MoveOverRoom(_touchStart - CursorToWorld(pointer));
    }

    public void Release() => _doTouch = false;

    void IFrameStep.OnFrame()
    {
        if (IsResting() || _tools.Manipulator?.Value is not { } manipulator || !manipulator.IsPlacementInProgress())
            return;
        _doTouch = false;
        if (manipulator.GetTarget() is { } target)
            MoveOverRoom(EdgePan(target) * EdgeSpeed * _frames.Delta);
    }

    private bool IsResting() => _tools.StoreUI?.Value.IsShopRoomActive == true;

    private Vector3 CursorToWorld(Vector2 pointer)
    {
        var ray = Camera.RayThrough(pointer);
        RoomUtility.RayPlane(Vector3.Up, Vector3.Zero, ray.Position, ray.Direction, out var distance);
        return ray.Position + ray.Direction * distance;
    }

    private void MoveOverRoom(Vector3 way)
    {
        _storage.GetSize(out var width, out var length);
        var place = Camera.Place + way;
        place.X = Math.Clamp(place.X, Camera.Size, Camera.Size + width);
        place.Z = Math.Clamp(place.Z, Camera.Size, Camera.Size + length);
        Camera.Place = place;
    }

    private Vector3 EdgePan(IRoomObject target)
    {
        RoomObjectPrototypeUtility.GetBounds(target, out var centre, out var extents);
        extents = Vector3.Max(extents, Vector3.One);
        var reach = Vector3.TransformNormal(extents, Camera.View * Camera.Projection);
        var margin = Math.Max(Math.Abs(reach.X), Math.Abs(reach.Y));
        var at = Camera.ToViewport(centre);

        var right =
            at.X + margin > 0.8f ? 1
            : at.X - margin < 0.2f ? -1
            : 0;
        var near =
            at.Y - margin < 0.25f ? 1
            : at.Y + margin > 0.75f ? -1
            : 0;
        var (sin, cos) = MathF.SinCos(Camera.Yaw * YawFactor);
        var way = new Vector3(near * cos + right * sin, 0, near * cos - right * sin);
        return way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
    }
}
