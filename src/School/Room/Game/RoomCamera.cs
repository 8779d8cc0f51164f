using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>
/// Moves the eye over the room. It opens with the whole room in view; the floor stays under the finger that drags it, and
/// a thing that is carried out of the picture takes the picture along.
/// </summary>
public sealed class RoomCamera : IRoomCamera, IFrameStep
{
    private const float EdgeSpeed = 10;
    private const float Height = 11;

    /// <summary>Of the picture, for the room.</summary>
    private const float Filled = 0.92f;

    /// <summary>A room that would need more is seen in parts: its things would be too small for small fingers.</summary>
    private const float MostSize = 11;

    private const float Ceiling = 7;

    /// <summary>Not quite the degrees of a radian, yet for the room's yaw the directions come out right.</summary>
    private const float YawFactor = 57.32484f;

    /// <summary>The outer foot of the walls.</summary>
    private static readonly Vector3 s_corner = new(-0.9f, 0.7f, -0.9f);

    private readonly WorldView _view;
    private readonly RoomTools _tools;
    private readonly IRoomStorage _storage;
    private readonly FrameTimes _frames;
    private Vector3 _touchStart;
    private bool _doTouch;
    private bool _isWhole;
    private (int Width, int Length, Point Window) _fitted;

    public RoomCamera(WorldView view, RoomTools tools, IRoomStorage storage, FrameTimes frames)
    {
        (_view, _tools, _storage, _frames) = (view, tools, storage, frames);
        var camera = view.Camera;
        (camera.Place, camera.Yaw, camera.Pitch, camera.Size) = (new(12.5f, Height, 12.5f), 225, 35, 8);
        (camera.Near, camera.Far) = (-100, 100); // it stands in the middle of a large room
    }

    private WorldCamera Camera => _view.Camera;

    public void GetPosition(out float x, out float y) => (x, y) = (Camera.Place.X, Camera.Place.Z);

    /// <summary>A room that can be seen whole is.</summary>
    public void SetPosition(float x, float z)
    {
        if (ShowWhole())
            return;
        Camera.Place = Camera.Place with { X = x, Z = z };
        FindThings();
    }

    public void LookAt(IRoomObject thing)
    {
        if (!_isWhole && !Camera.FreeSight().Contains(Camera.ToScreen(thing.GetBox())))
            MoveOverRoom(PlaceBefore(MiddleOf(thing)) - Camera.Place);
    }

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
        _storage.GetSize(out var width, out var length);
        var isSeen = width > 0 && Camera.Window is { Width: > 0, Height: > 0 };
        if (isSeen && _fitted != (width, length, Camera.Window.Size) && !ShowWhole())
            FindThings(); // the room has grown, or the window has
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

    private BoundingBox RoomBox()
    {
        _storage.GetSize(out var width, out var length);
        return new BoundingBox(s_corner, new Vector3(width - 0.5f, Ceiling, length - 0.5f));
    }

    /// <returns>False when it is too large: then its middle is seen.</returns>
    private bool ShowWhole()
    {
        _storage.GetSize(out var width, out var length);
        _fitted = (width, length, Camera.Window.Size);
        var (room, window) = (RoomBox(), Camera.Window);
        var seen = Camera.ToScreen(room);
        var share = Math.Max((float)seen.Width / window.Width, (float)seen.Height / window.Height);
        var size = Camera.Size * share / Filled;
        Camera.Size = Math.Min(size, MostSize);
        Camera.Place = PlaceBefore((room.Min + room.Max) / 2);
        return _isWhole = size <= MostSize;
    }

    /// <summary>
    /// A child that sees none of its things but at the edge, else only floor and sky, is led to where most of them are.
    /// </summary>
    private void FindThings()
    {
        Vector3[] things = [.. _storage.GetObjects().Where(thing => thing.IsOwned()).Select(MiddleOf)];
        var sight = Camera.FreeSight();
        sight.Inflate(-sight.Width / 5, -sight.Height / 5);
        if (things.Length > 0 && !things.Any(thing => sight.Contains(Camera.ToScreen(thing))))
            MoveOverRoom(PlaceBefore(things.MaxBy(Neighbours)) - Camera.Place);

        int Neighbours(Vector3 thing) => things.Count(other => Vector3.Distance(thing, other) < Camera.Size);
    }

    /// <summary>From where a spot is in the middle of the picture.</summary>
    private Vector3 PlaceBefore(Vector3 spot) => spot + Camera.Forward * ((Height - spot.Y) / Camera.Forward.Y);

    private static Vector3 MiddleOf(IRoomObject thing)
    {
        RoomObjectPrototypeUtility.GetBounds(thing, out var middle, out _);
        return middle;
    }

    /// <summary>Towards where the thing leaves the picture, as long as the room goes on there.</summary>
    private Vector3 EdgePan(IRoomObject target)
    {
        var thing = Camera.ToScreen(target.GetBox());
        var room = Camera.ToScreen(RoomBox());
        var picture = Camera.Window;

        var right =
            Math.Min(thing.Right, room.Right) > picture.Right ? 1
            : Math.Max(thing.Left, room.Left) < picture.Left ? -1
            : 0;
        var near =
            Math.Min(thing.Bottom, room.Bottom) > picture.Bottom ? 1
            : Math.Max(thing.Top, room.Top) < picture.Top ? -1
            : 0;
        var (sin, cos) = MathF.SinCos(Camera.Yaw * YawFactor);
        var way = new Vector3(near * cos + right * sin, 0, near * cos - right * sin);
        return way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;
    }
}
