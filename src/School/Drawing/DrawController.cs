using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Window;
using Zorvishek.School.Core;

namespace Zorvishek.School.Drawing;

/// <summary>Turns a finger on the sheet into paint on the canvas, with the tool and the colour that the child has chosen.</summary>
public sealed class DrawController : IDrawController, IFrameStep, IDisposable
{
    /// <summary>A line follows the finger more closely than other things move.</summary>
    private const int DrawingFrameRate = 90;

    private readonly CanvasTexture _canvas;
    private readonly ProgramWindow _window;
    private readonly IReadOnlyList<ColoringToolsData> _tools;
    private readonly int _usualFrameRate;
    private readonly Dictionary<DrawTools, DrawTool> _drawTools = [];
    private readonly FingerLine _line = new();
    private DrawingSheet? _sheet;
    private Vector2 _last;
    private Task _unfinished = Task.CompletedTask;
    private bool _moved;

    /// <summary>Nobody will ask for it before a drawing is handed in.</summary>
    private List<Action>? _paintedSince;

    public DrawController(CanvasTexture canvas, ProgramWindow window, IReadOnlyList<ColoringToolsData> tools)
    {
        _canvas = canvas;
        _window = window;
        _tools = tools;
        _usualFrameRate = window.TargetFrameRate;
    }

    public event Action? OnDraw;

    public DrawingSheet Sheet => _sheet ?? throw new InvalidOperationException("There is no sheet to draw on yet.");
    public DrawTool? CurrentTool { get; private set; }
    public DrawTools CurrentToolKey { get; private set; }
    public Color CurrentColor { get; private set; }
    public bool IsRainbowColor { get; private set; }
    public bool IsDrawing { get; private set; }

    public void Initialize(DrawingSheet sheet)
    {
        _sheet = sheet;
        IsDrawing = false; // a finger that still lies there must not go on in the new drawing
        _paintedSince = null;
        _canvas.ClearColor = sheet.BackgroundColor;
        _canvas.Create(sheet.MaskTexture.Width, sheet.MaskTexture.Height);
        if (sheet.CanDrawUnderMask)
            _canvas.ClearMask();
        else
            _canvas.SetMask(Blocked(sheet));

        _drawTools.Clear();
        foreach (var tool in _tools.DistinctBy(tool => tool.DrawTool))
            _drawTools.Add(tool.DrawTool, Make(tool));
        SetTool(CurrentToolKey);
    }

    /// <summary>A tool that the scene does not have changes nothing.</summary>
    public void SetTool(DrawTools tool)
    {
        if (_drawTools.TryGetValue(tool, out var found))
            (CurrentTool, CurrentToolKey) = (found, tool);
        else if (tool == DrawTools.Nosing)
            CurrentTool = null;
    }

    /// <summary>The rainbow leaves the last plain colour where it is.</summary>
    public void SetColor(Color color, bool isRainbowColor = false)
    {
        IsRainbowColor = isRainbowColor;
        if (!isRainbowColor)
            CurrentColor = color;
    }

    public Task Settle() => _unfinished;

    public Pixels GetColors() => _canvas.GetColors();

    public Pixels HandIn()
    {
        _paintedSince = [];
        return GetColors();
    }

    public void ChangeSheet(Pixels? remains)
    {
        var since = _paintedSince ?? [];
        _paintedSince = null;
        _canvas.Clear();
        if (remains is not null)
            _canvas.SetPixels(remains, Color.White, 0, 0);
        since.ForEach(paint => paint());
    }

    public void FillField(Field field) => _canvas.SetPixels(field.Points, field.FieldColor);

    /// <param name="place">In shares of the sheet, from its lower left corner.</param>
    public void OnPointerDown(Vector2 place)
    {
        IsDrawing = true;
        _last = place * Size;
        _line.Begin(_last);
        var color = CurrentColor;
        Paint(tool => tool.Draw(place, color));
        _window.TargetFrameRate = DrawingFrameRate;
    }

    public void OnDrag(Vector2 place)
    {
        if (!IsDrawing)
            return;

        _moved = true;
        foreach (var corner in _line.Follow(place * Size))
            DrawTo(corner);
    }

    public async void OnPointerUp()
    {
        if (!IsDrawing)
            return;

        CatchUp();
        IsDrawing = false;
        _window.TargetFrameRate = _usualFrameRate;
        await _unfinished;
        OnDraw?.Invoke();
    }

    /// <summary>The line reaches a finger that rests.</summary>
    public void OnFrame()
    {
        if (IsDrawing && !_moved)
            CatchUp();
        _moved = false;
    }

    /// <summary>For a tool that may work on when the finger has left. One work waits for the other.</summary>
    internal void Finish(Func<Task> work)
    {
        _unfinished = After(_unfinished);

        async Task After(Task before)
        {
            await before;
            try
            {
                await work();
            }
            catch (Exception e)
            {
                Logger.LogException(e);
            }
        }
    }

    public void Dispose() => _window.TargetFrameRate = _usualFrameRate;

    private Vector2 Size => new(Sheet.MaskTexture.Width, Sheet.MaskTexture.Height);

    private void CatchUp()
    {
        if (_line.IsBehind)
            DrawTo(_line.CatchUp());
    }

    private void DrawTo(Vector2 pixel)
    {
        var (from, to, color) = (_last / Size, pixel / Size, CurrentColor);
        if (IsRainbowColor)
            Paint(tool => tool.DrawLineRainbow(from, to));
        else
            Paint(tool => tool.DrawLine(from, to, color));
        _last = pixel;
    }

    private void Paint(Action<DrawTool> paint)
    {
        if (CurrentTool is not { } tool)
            return;

        paint(tool);
        _paintedSince?.Add(() => paint(tool));
    }

    private DrawTool Make(ColoringToolsData tool) =>
        tool.DrawTool switch
        {
            DrawTools.Eraser => new Eraser(_canvas, tool.BrushTexture, Sheet.BackgroundColor),
            DrawTools.Fill => new Fill(this, _canvas),
            _ => new Brush(_canvas, tool.BrushTexture),
        };

    /// <summary>Opaque where paint must not go.</summary>
    private static Pixels Blocked(DrawingSheet sheet)
    {
        var blocked = new Pixels(sheet.MaskTexture.Width, sheet.MaskTexture.Height);
        for (var y = 0; y < blocked.Height; y++)
        for (var x = 0; x < blocked.Width; x++)
        {
            if (!sheet.TakesPaint(x, y))
                blocked[x, y] = Color.Black;
        }
        return blocked;
    }
}
