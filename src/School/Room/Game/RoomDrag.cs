using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>The finger in the room, in pixels of the window. What it does not take, moves the picture.</summary>
public sealed class RoomDrag(WorldView view, RoomCamera camera) : IStarted, IDisposable
{
    private Desktop? _desktop;

    /// <summary>It touches the room itself, no button over it.</summary>
    public event Action<Vector2>? Pressed;
    public event Action<Vector2>? Moved;
    public event Action? Released;

    public void OnStarted()
    {
        _desktop = view.Desktop;
        _desktop.TouchDown += Press;
        _desktop.TouchMoved += Move;
        _desktop.TouchUp += Release;
    }

    public void Dispose()
    {
        if (_desktop is null)
            return;
        _desktop.TouchDown -= Press;
        _desktop.TouchMoved -= Move;
        _desktop.TouchUp -= Release;
    }

    private void Press(object? sender, EventArgs e)
    {
        if (_desktop?.TouchPosition is not { } touch)
            return;
        Moved?.Invoke(touch.ToVector2());
        if (_desktop.Root?.HitTest(touch) != view)
            return;
        camera.Press(touch.ToVector2());
        Pressed?.Invoke(touch.ToVector2());
    }

    private void Move(object? sender, EventArgs e)
    {
        if (_desktop?.TouchPosition is not { } touch)
            return;
        camera.Drag(touch.ToVector2());
        Moved?.Invoke(touch.ToVector2());
    }

    private void Release(object? sender, EventArgs e)
    {
        camera.Release();
        Released?.Invoke();
    }
}
