/*
 * Drags on the sheet run through Begin, MoveTo and End, which turn screen pixels into canvas
 * places and draw strokes there. With no box ticked, each move draws one straight stroke onto
 * _target; _smoothOnFly adds a corner point to each move; _smoothing shows the raw line on
 * _preview and draws the smoothed one onto _target at the end. Meanwhile ProgramLog.Output is led
 * through Capture into a short queue that OnFrame prints, until Dispose puts the former output
 * back.
 */
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;

namespace Zorvishek.School;

/// <summary>
/// The bare canvas: the left button paints, the right one erases. Three ways to smooth a line can be compared, and what
/// the program logs is read beside it.
/// </summary>
public sealed class CanvasTextureTest : IHasContent, IFrameStep, IDisposable
{
    private const int Width = 1280;
    private const int Height = 720;
    private const float StepSize = 0.2f;
    private const float SmoothMinDist = 0.05f;
    private const float MaxStrokeLength = 24; // pixels of the window
    private const int LinesKept = 20;

    private readonly CanvasTexture _target;
    private readonly CanvasTexture _preview;
    private readonly Stage _stage;
    private readonly PointerTrail _trail;
    private readonly PictureNode _sheet;
    private readonly CheckButton _smoothing;
    private readonly CheckButton _smoothOnFly;
    private readonly CheckButton _clampMaxStore;
    private readonly Label _log;
    private readonly Label _state;
    /// <summary>
    /// Read before the constructor sets Capture as the output, so this is the former one: Capture
    /// passes each text on to it and Dispose restores it.
    /// </summary>
    private readonly Action<LogKind, string> _output = ProgramLog.Output;
    /// <summary>
    /// Touched only under its own lock, because a log text may come from another thread, and a
    /// queue that changes while it is joined throws.
    /// </summary>
    private readonly Queue<string> _bigLog = [];
    private readonly Picture _brush = new ColoringToolsData(DrawTools.Brush, "tool-brush", LineWidth: 24).BrushTexture;
    private readonly Color _paintColor = Color.Black;
    /// <summary>
    /// Canvas places of the line being drawn, gathered only for _smoothing and emptied by End so
    /// that the next line does not join on.
    /// </summary>
    private List<Vector2> _drawPoints = [];
    private Vector2 _start;
    private Vector2 _middle;
    private Vector2 _end;
    private bool _isPainting;
    private bool _isErasing;

    public CanvasTextureTest(Stage stage, PointerTrail trail, Func<CanvasTexture> newCanvas, SceneLife life)
    {
        _stage = stage;
        _trail = trail;
        (_target, _preview) = (newCanvas(), newCanvas());
        _target.ClearColor = Color.White;
        _target.Create(Width, Height);
        _preview.Create(Width, Height);

        stage.Root.Add(new PictureNode(Picture.White) { Tint = Palette.Page, Anchors = Anchors.Fill });
        _sheet = stage.Root.Add(
            new PictureNode
            {
                Name = "Canvas",
                Surface = _target.GetTexture(),
                Anchors = new(new(0.1f), new(0.9f)),
                DragsAtOnce = true,
                FollowsEveryMove = true,
            }
        );
        _sheet.Add(
            new PictureNode
            {
                Surface = _preview.GetTexture(),
                Material = new(Engine.Effects.Shader.Straight),
                Anchors = Anchors.Fill,
                CatchesPointer = false,
            }
        );
        _sheet.DragBegan += e => Begin(e.Screen);
        _sheet.Dragged += e => MoveTo(e.Screen);
        _sheet.DragEnded += _ => End();

        var layout = Layout.Load("CanvasTextureTest");
        _smoothing = layout.Find<CheckButton>("_smoothing");
        _smoothOnFly = layout.Find<CheckButton>("_smoothOnFly");
        _clampMaxStore = layout.Find<CheckButton>("_clampMaxStore");
        _log = layout.Find<Label>("_log");
        _state = layout.Find<Label>("_state");
        layout.Find<Button>("SaveButton").Click += (_, _) => life.Run(Save);
        layout.Find<Button>("ClearButton").Click += (_, _) => Clear();
        layout.Find<Button>("BlitButton").Click += (_, _) => Blit();
        layout.Find<Button>("BlitShapeButton").Click += (_, _) => BlitShape();
        var screen = new Panel();
        screen.Widgets.Add(stage);
        screen.Widgets.Add(layout.Root);
        Content = screen;
        ProgramLog.Output = Capture;
    }

    public Widget Content { get; }

    public void OnFrame()
    {
        lock (_bigLog)
            _log.Text = string.Join('\n', _bigLog);
        _state.Text = $"Pos {_end.X:0}, {_end.Y:0}\nPainting {_isPainting}\nErasing {_isErasing}";
    }

    public void Dispose() => ProgramLog.Output = _output;

    /// <summary>One more point between each two steps of a line, a little past its corner.</summary>
    public static List<Vector2> Smooth(IReadOnlyList<Vector2> points)
    {
        // Works on a copy that grows as it goes: i steps onto the point just inserted, which then
        // bends the next one. (0,0), (3,0), (3,3) gains (3,0) + (3,3) / 3 = (4,1) before its last
        // point. From two points on, n become 2n - 2; fewer than three stay as they are.
        var smooth = points.ToList();
        for (var i = 0; i + 2 < smooth.Count; i += 2)
            smooth.Insert(i + 2, smooth[i + 1] + (smooth[i + 2] - smooth[i]) / 3);
        return smooth;
    }

    private void Begin(Vector2 pixel)
    {
        _start = _middle = _end = pixel;
        _isErasing = _trail.IsRightButtonDown; // for all else the buttons are alike
        _isPainting = !_isErasing;
    }

    private void MoveTo(Vector2 pixel)
    {
        (_start, _middle) = (_middle, _end);
        _end = _clampMaxStore.IsChecked ? _middle.Towards(pixel, MaxStrokeLength) : pixel;
        // Tested after the three points have moved on, so a line that leaves the sheet draws
        // nothing while outside, yet its first stroke back starts from the last point out there.
        if (!_sheet.Area.Contains(_sheet.ToLocal(_stage.FromScreen(_end))))
            return;

        if (_smoothOnFly.IsChecked)
        {
            // Same rule as in Smooth: with x at 0, 30 and 60, past is 30 + 60 / 3 = 50, giving
            // strokes 0 to 30, 30 to 50 and 50 to 60. The next move then starts from past.
            var past = _middle + (_end - _start) / 3;
            Stroke(_target, _start, _middle);
            Stroke(_target, _middle, past);
            Stroke(_target, past, _end);
            _middle = past;
        }
        else if (!_smoothing.IsChecked)
        {
            Stroke(_target, _middle, _end);
        }
        else if (_isPainting)
        {
            Stroke(_preview, _middle, _end);
            var place = OnCanvas(_end);
            // Places on the sheet run from 0 to 1, so after the first two a point is kept only
            // when over a twentieth of the sheet from the last kept: 64 pixels across on a canvas
            // 1280 wide.
            if (_drawPoints.Count < 2 || Vector2.Distance(_drawPoints[^1], place) > SmoothMinDist)
                _drawPoints.Add(place);
        }
    }

    private void End()
    {
        _isPainting = _isErasing = false;
        if (!_smoothing.IsChecked)
            return;

        _preview.Clear();
        Logger.Log(_drawPoints.Count);
        _drawPoints = Smooth(_drawPoints);
        Logger.Log(_drawPoints.Count);
        // Pairs each point with its successor, so four points give three strokes and fewer than
        // two give none. The points are canvas places already, hence no Stroke, which would
        // convert them again.
        foreach (var (from, to) in _drawPoints.Zip(_drawPoints.Skip(1)))
            _target.DrawSmooth(from, to, _brush, brushSize: 1, _paintColor, StepSize);
        _drawPoints.Clear();
    }

    private void Stroke(CanvasTexture canvas, Vector2 from, Vector2 to)
    {
        if (_isErasing)
            canvas.EraseSmooth(OnCanvas(from), OnCanvas(to), _brush, brushSize: 1, StepSize);
        else
            canvas.DrawSmooth(OnCanvas(from), OnCanvas(to), _brush, brushSize: 1, _paintColor, StepSize);
        WidgetFrames.Redraw();
    }

    /// <summary>
    /// The sheet's middle is local zero and becomes (0.5, 0.5); the edges become 0 and 1.
    /// </summary>
    private Vector2 OnCanvas(Vector2 pixel) =>
        _sheet.ToLocal(_stage.FromScreen(pixel)) / _sheet.Size + new Vector2(0.5f);

    private Task Save(CancellationToken sceneEnded)
    {
        var drawing = _target.GetColors();
        // The token can only keep the task from starting; a write that has begun runs to its end.
        return Task.Run(() => File.WriteAllBytes("canvasTextureTest.png", drawing.EncodePng()), sceneEnded);
    }

    private void Clear()
    {
        _target.Clear();
        lock (_bigLog)
            _bigLog.Clear();
    }

    private void Blit() => _target.SetPixels(_brush.Pixels, Color.White, Width / 2, Height / 2);

    /// <summary>The lower half of a disc.</summary>
    private void BlitShape() =>
        _target.SetPixels(
            [
                .. from y in Enumerable.Range(0, 256)
                from x in Enumerable.Range(0, 512)
                where new Vector2(x - 256, y - 256).Length() <= 256
                select y * Width + x,
            ],
            new Color(0, 255, 0)
        );

    private void Capture(LogKind kind, string text)
    {
        // Outside the lock, so a slow output does not hold up OnFrame.
        _output(kind, text);
        lock (_bigLog)
        {
            _bigLog.Enqueue(text);
            if (_bigLog.Count > LinesKept)
                _bigLog.Dequeue();
        }
    }
}
