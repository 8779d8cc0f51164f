using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;
using Zorvishek.Engine.Window;

namespace Zorvishek.Window.Tests;

/// <summary>A person at the window: clicks, drags and types at widgets by their names, and lets time pass.</summary>
public sealed class ScreenDriver
{
    /// <summary>In real time, for a slow machine with much else to do.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromMinutes(2);

    private readonly ProgramWindow _window;
    private readonly HashSet<Keys> _keys = [];
    private MouseInfo _mouse;
    private int _passed;

    internal ScreenDriver(ProgramWindow window, ProgramRun run)
    {
        _window = window;
        Run = run;
        MyraEnvironment.MouseInfoGetter = () => _mouse;
        MyraEnvironment.DownKeysGetter = keys =>
        {
            for (var i = 0; i < keys.Length; i++)
                keys[i] = _keys.Contains((Keys)i);
        };
    }

    /// <summary>Seconds from one frame to the next.</summary>
    public double Frame { get; set; } = 1 / 60.0;

    public ProgramRun Run { get; }
    public Clock Clock => Run.Clock;

    /// <summary>A service or component of the newest scene.</summary>
    public T Get<T>()
        where T : notnull => Run.Scenes.All[^1].Get<T>();

    /// <summary>
    /// The widget of this name. Of several, one that a person sees comes first, then one of the topmost layer: all
    /// windows have a BackButton.
    /// </summary>
    public T Find<T>(string id)
        where T : Widget =>
        TryFind<T>(id) ?? throw new InvalidOperationException($"The screen has no {typeof(T).Name} called '{id}'.");

    public T? TryFind<T>(string id)
        where T : Widget
    {
        // unfolded lists lie above all layers
        var desktop = _window.Layers.Desktop;
        T? hidden = null;
        foreach (
            var layer in desktop.Widgets.Reverse().SelectMany(w => w == desktop.Root ? w.GetChildren().Reverse() : [w])
        )
        {
            foreach (var widget in layer.GetChildren(recursive: true).Prepend(layer).OfType<T>().Where(w => w.Id == id))
            {
                if (IsSeen(widget))
                    return widget;
                hidden ??= widget;
            }
        }
        return hidden;
    }

    /// <summary>Whether a person can see it: the widget and all around it are shown.</summary>
    public bool Shows(string id) => TryFind<Widget>(id) is { } widget && IsSeen(widget);

    /// <summary>A person waits until a curtain is open and a list has come.</summary>
    public void Click(string id)
    {
        var end = DateTime.UtcNow + s_patience;
        while (!IsInReach(id) && DateTime.UtcNow < end)
            Pass();
        Click(PlaceOf(id));
    }

    public void Click(Point pixel)
    {
        Press(pixel);
        Release();
    }

    public void Drag(string from, string to) => Drag(PlaceOf(from), PlaceOf(to));

    public void Drag(Point from, Point to)
    {
        const int steps = 8;
        Press(from);
        for (var i = 1; i <= steps; i++)
            Move(from + new Point((to.X - from.X) * i / steps, (to.Y - from.Y) * i / steps));
        Release();
    }

    /// <summary>Moves the pointer to a window pixel and lets a frame pass.</summary>
    public void Move(Point pixel)
    {
        _mouse.Position = pixel;
        Step();
    }

    /// <summary>Moves so quickly that all these places are passed within one frame.</summary>
    public void Sweep(params IReadOnlyList<Point> way)
    {
        var trail = Run.Get<PointerTrail>();
        trail.Begin();
        foreach (var pixel in way)
            trail.Add(pixel.ToVector2());
        Move(way[^1]);
    }

    public void Press(Point pixel)
    {
        Move(pixel);
        _mouse.IsLeftButtonDown = true;
        Step();
    }

    public void Release()
    {
        _mouse.IsLeftButtonDown = false;
        Step();
    }

    /// <summary>Another finger takes the pointer.</summary>
    public void BreakOff()
    {
        var trail = Run.Get<PointerTrail>();
        trail.IsBrokenOff = true;
        Release();
        trail.Begin();
    }

    /// <summary>Turns the wheel over the pointer; down is negative.</summary>
    public void Wheel(int notches)
    {
        _mouse.Wheel += notches * 120;
        Step();
    }

    /// <summary>Clicks into a field and types.</summary>
    public void Type(string id, string text)
    {
        Click(id);
        TypeOn(text);
    }

    /// <summary>Types where the caret is.</summary>
    public void TypeOn(string text)
    {
        foreach (var character in text)
            _window.Type(character);
        Step();
    }

    /// <summary>Presses keys together, as in Ctrl+V.</summary>
    public void Key(params Keys[] keys)
    {
        foreach (var key in keys)
        {
            _keys.Add(key);
            Step();
        }
        _keys.Clear();
        Step();
    }

    public void Resize(Point size)
    {
        _window.Resize(size);
        Step();
    }

    /// <summary>Lets time pass in frames of a sixtieth of a second, at least one.</summary>
    public void Step(double seconds = 0)
    {
        for (var rest = seconds - Frame; rest > 1e-6; rest -= Frame)
            _window.Step(TimeSpan.FromSeconds(Frame), draw: false);
        _window.Step(TimeSpan.FromSeconds(Frame));
    }

    /// <summary>
    /// Steps until the condition holds. Work outside the clock, such as requests, files and decoding, gets real time.
    /// </summary>
    public void Until(Func<bool> condition)
    {
        var end = DateTime.UtcNow + s_patience;
        while (!condition())
        {
            if (DateTime.UtcNow > end)
                throw new TimeoutException($"Waited {s_patience.TotalSeconds} s in vain.");
            Pass();
        }
    }

    /// <summary>Steps until the work has ended. Its failure is the test's.</summary>
    public void Wait(Task work)
    {
        Until(() => work.IsCompleted);
        work.GetAwaiter().GetResult();
    }

    public T Wait<T>(Task<T> work)
    {
        Wait((Task)work);
        return work.Result;
    }

    /// <summary>Saves what the window shows.</summary>
    public void Picture(string path)
    {
        _window.SavePicture(path);
        Step();
    }

    /// <summary>The active node of this name, on whatever stage.</summary>
    public T FindNode<T>(string name)
        where T : Node =>
        TryFindNode<T>(name)
        ?? throw new InvalidOperationException($"No stage shows a {typeof(T).Name} called '{name}'.");

    /// <summary>The middle of a widget, or of a node on a stage, in window pixels. A widget must be where a click reaches
    /// it.</summary>
    public Point PlaceOf(string id)
    {
        if (TryFind<Widget>(id) is null && TryFindNode<Node>(id) is { } node)
            return PlaceOf(node);

        var widget = Find<Widget>(id);
        if (!Shows(id))
            throw new InvalidOperationException($"'{id}' is hidden.");

        var place = MiddleOf(widget);
        if (!IsOnTop(widget, place))
            throw new InvalidOperationException($"'{id}' is covered or outside the window at {place}.");
        return place;
    }

    /// <summary>Every button that a click would reach.</summary>
    public IEnumerable<PressButton> Buttons() =>
        _window
            .Layers.Desktop.Root.GetChildren(recursive: true)
            .OfType<PressButton>()
            .Where(button => button.Enabled && CanClick(button));

    public Point PlaceOf(Widget widget) => MiddleOf(widget);

    /// <summary>Whether a click on the middle of the node would reach its stage.</summary>
    public bool CanClick(Node node) =>
        node is { IsActiveInTree: true, Stage: { } stage } && IsSeen(stage) && IsOnTop(stage, PlaceOf(node));

    public static Point PlaceOf(Node node) =>
        Vector2.Round(node.Stage!.ToScreen(node.ToWorld(node.Area.Centre))).ToPoint();

    /// <summary>Whether a click on the middle of the widget would reach it.</summary>
    public bool CanClick(string id) => TryFind<Widget>(id) is { } widget && CanClick(widget);

    public bool CanClick(Widget widget) => IsSeen(widget) && IsOnTop(widget, MiddleOf(widget));

    /// <summary>Where a widget would be clicked, covered or not.</summary>
    public Point MiddleOf(string id) => MiddleOf(Find<Widget>(id));

    private bool IsInReach(string id) =>
        TryFind<Widget>(id) is { } widget ? CanClick(widget) : TryFindNode<Node>(id) is { } node && CanClick(node);

    /// <summary>Nobody looks at most of these frames, and drawing them would take the machine from what is waited for.</summary>
    private void Pass()
    {
        _window.Step(TimeSpan.FromSeconds(Frame), draw: ++_passed % 8 == 0);
        Thread.Sleep(8);
    }

    private static Point MiddleOf(Widget widget) =>
        widget.ToGlobal(new Point(widget.Bounds.Width / 2, widget.Bounds.Height / 2));

    private bool IsOnTop(Widget widget, Point place)
    {
        var hit = _window
            .Layers.Desktop.Widgets.Reverse()
            .Select(w => w.HitTest(place))
            .FirstOrDefault(w => w is not null);
        while (hit is not null && hit != widget)
            hit = hit.Parent;
        return hit is not null;
    }

    private static bool IsSeen(Widget widget)
    {
        for (var around = widget; around.Visible; around = around.Parent)
        {
            if (around.Parent is null)
                return around.Desktop is not null;
        }
        return false;
    }

    public T? TryFindNode<T>(string name)
        where T : Node =>
        _window
            .Layers.Desktop.Root.GetChildren(recursive: true)
            .OfType<Stage>()
            .SelectMany(stage => stage.Root.All<T>())
            .FirstOrDefault(node => node.Name == name && node.IsActiveInTree);
}
