using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// What the pointer does on all of the desktop on which a widget stands: a finger that began on the widget is followed
/// beyond its edge.
/// </summary>
public sealed class WholeDesktop : IDisposable
{
    private Desktop? _desktop;

    public WholeDesktop(Widget owner)
    {
        owner.PlacedChanged += (_, _) => Follow(owner.Desktop);
        Follow(owner.Desktop);
    }

    /// <summary>The widget has come to a desktop, or left it: whatever a finger had begun is over.</summary>
    public event Action? Changed;
    public event Action? Pressed;

    /// <summary>Pressed or not.</summary>
    public event Action? Moved;

    /// <summary>Moved while it is pressed.</summary>
    public event Action? Dragged;
    public event Action? Released;

    public void Dispose() => Follow(null);

    private void Follow(Desktop? desktop)
    {
        if (_desktop is { } before)
        {
            before.TouchDown -= OnPressed;
            before.MouseMoved -= OnMoved;
            before.TouchMoved -= OnDragged;
            before.TouchUp -= OnReleased;
        }
        _desktop = desktop;
        if (desktop is not null)
        {
            desktop.TouchDown += OnPressed;
            desktop.MouseMoved += OnMoved;
            desktop.TouchMoved += OnDragged;
            desktop.TouchUp += OnReleased;
        }
        Changed?.Invoke();
    }

    private void OnPressed(object? sender, EventArgs e) => Pressed?.Invoke();

    private void OnMoved(object? sender, EventArgs e) => Moved?.Invoke();

    private void OnDragged(object? sender, EventArgs e) => Dragged?.Invoke();

    private void OnReleased(object? sender, EventArgs e) => Released?.Invoke();
}
