using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Window;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>The finger in the room, in pixels of the window. What it does not take, moves the picture.</summary>
public sealed class RoomDrag : IDisposable
{
    /// <summary>Pixels of a usual screen.</summary>
    private const float Slip = 48;

    private readonly WorldView _view;
    private readonly RoomCamera _camera;
    private readonly PointerTrail _trail;
    private readonly ProgramWindow _window;
    private readonly WholeDesktop _desktop;
    private Vector2? _start;

    public RoomDrag(WorldView view, RoomCamera camera, PointerTrail trail, ProgramWindow window)
    {
        (_view, _camera, _trail, _window) = (view, camera, trail, window);
        _desktop = new WholeDesktop(view);
        _desktop.Pressed += Press;
        _desktop.Dragged += Move;
        _desktop.Released += Release;
    }

    /// <summary>It touches the room itself, no button over it.</summary>
    public event Action<Vector2>? Pressed;
    public event Action<Vector2>? Moved;

    /// <summary>It has gone so far from where it came that it wants to look around.</summary>
    public event Action? Slipped;
    public event Action? Released;

    public void Dispose() => _desktop.Dispose();

    private void Press()
    {
        if (_view.Desktop is not { TouchPosition: { } touch } desktop)
            return;
        Moved?.Invoke(touch.ToVector2());
        if (desktop.Root?.HitTest(touch) != _view)
            return;
        _start = touch.ToVector2();
        _camera.Press(touch.ToVector2());
        Pressed?.Invoke(touch.ToVector2());
    }

    private void Move()
    {
        if (_view.Desktop?.TouchPosition is not { } touch)
            return;
        _camera.Drag(touch.ToVector2());
        Moved?.Invoke(touch.ToVector2());
        if (_start is not { } start || Vector2.Distance(touch.ToVector2(), start) <= Slip * _window.Growth())
            return;
        _start = null;
        Slipped?.Invoke();
    }

    private void Release()
    {
        _start = null;
        _camera.Release();
        if (_trail.IsBrokenOff)
            Slipped?.Invoke(); // it only lay there
        Released?.Invoke();
    }
}
