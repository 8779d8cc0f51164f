/*
 * Each OnFrame measures the time since the one before, feeds it to FrameStatistics and watches for
 * a long press that toggles the plate. FrameStatistics gathers extremes over about a second, then
 * publishes them and starts afresh, so the average and its colour change in steps while the
 * current figures change with each frame. Frames are counted while the plate is hidden too, so the
 * figures are ready when it appears.
 */
using System.Diagnostics;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School;

/// <summary>How long frames take, in the upper right corner. A finger held still for a second shows and hides it.</summary>
public sealed class RuntimePerformance : IHasContent, IFrameStep
{
    private const float DisplayTouchDuration = 1; // seconds
    private const float DisplayTouchBreakThreshold = 16; // pixels a frame

    private readonly Stage _stage;
    private readonly FrameTimes _frames;
    private readonly FrameStatistics _statistics = new();
    private readonly Label _text;
    private readonly Stopwatch _updateWatch = new();
    private float _displayTouchTimer;
    private Vector2 _displayTouchLastPosition;

    public RuntimePerformance(Stage stage, FrameTimes frames)
    {
        _stage = stage;
        _frames = frames;
        _text = new TextLabel { StyleName = "staff" };
        var plate = new Panel
        {
            Id = "RuntimePerformance",
            Visible = false,
            HorizontalAlignment = HorizontalAlignment.Right,
            VerticalAlignment = VerticalAlignment.Top,
            Background = new SolidBrush(Color.Black * 0.65f),
            Padding = new(8),
        };
        plate.Widgets.Add(_text);
        Content = plate;
    }

    public Widget Content { get; }

    public void OnFrame()
    {
        // The first call has no frame before it and only starts the watch.
        if (_updateWatch.IsRunning)
            _statistics.Add(_updateWatch.ElapsedMilliseconds, _frames.Delta);
        _updateWatch.Restart();

        var position = _stage.ToScreen(_stage.PointerPlace);
        var isStill = Vector2.Distance(position, _displayTouchLastPosition) < DisplayTouchBreakThreshold;
        _displayTouchLastPosition = position;
        // Movement is judged from frame to frame, so a slow drift still counts as still; lifting
        // the finger or a jump of 16 pixels starts again from zero.
        _displayTouchTimer = _stage.IsPointerDown && isStill ? _displayTouchTimer + _frames.Delta : 0;
        if (_displayTouchTimer > DisplayTouchDuration)
        {
            // Keeps the remainder, so a finger that stays down toggles again about a second later.
            _displayTouchTimer -= DisplayTouchDuration;
            Content.Visible = !Content.Visible;
        }

        if (!Content.Visible)
            return;
        _text.Text = _statistics.ToString();
        _text.TextColor = _statistics.Color;
    }
}

/// <summary>The frame rates of the last second.</summary>
public sealed class FrameStatistics
{
    private const float StatsUpdateFrequency = 1; // seconds

    private (float Seconds, int Fps) _current;
    private (float Seconds, int Fps) _min = Most;
    private (float Seconds, int Fps) _max = Least;
    private (float Seconds, int Fps) _statMin;
    private (float Seconds, int Fps) _statMax;
    private float _statsUpdateTimer;

    /// <param name="elapsed">Milliseconds since the frame before.</param>
    /// <param name="delta">The same as the program counts it, in seconds.</param>
    public void Add(long elapsed, float delta)
    {
        var seconds = elapsed / 1000f;
        _current = (seconds, (int)(1 / seconds));
        // Seconds and rates are compared apart: frames of 16 and 32 ms give a minimum of 0.016 s
        // and 31, a maximum of 0.032 s and 62.
        _min = (Math.Min(_min.Seconds, _current.Seconds), Math.Min(_min.Fps, _current.Fps));
        _max = (Math.Max(_max.Seconds, _current.Seconds), Math.Max(_max.Fps, _current.Fps));
        // The timer starts at zero, so the first frame is published at once; after that the
        // overshoot is carried into the next second.
        _statsUpdateTimer -= delta;
        if (_statsUpdateTimer > 0)
            return;

        (_statMin, _statMax) = (_min, _max);
        (_min, _max) = (Most, Least);
        _statsUpdateTimer += StatsUpdateFrequency;
    }

    public Color Color =>
        Average.Fps switch
        {
            > 50 => new Color(0, 255, 0),
            >= 30 => new Color(255, 235, 4),
            _ => new Color(255, 0, 0),
        };

    public override string ToString() =>
        FormattableString.Invariant(
            $"""
            Runtime Performance (fps/sec)
            Cur: {_current.Fps}/{_current.Seconds}
            Avg: {Average.Fps}/{Average.Seconds}
            Min {_statMin.Fps}/{_statMin.Seconds}
            Max {_statMax.Fps}/{_statMax.Seconds}
            """
        );

    /// <summary>
    /// Halfway between the published extremes, not a mean over frames: 31 and 62 give 46. The sum
    /// is a long so that two large rates cannot overflow.
    /// </summary>
    private (float Seconds, int Fps) Average =>
        ((_statMin.Seconds + _statMax.Seconds) / 2, (int)(((long)_statMin.Fps + _statMax.Fps) / 2));

    private static (float, int) Most => (float.MaxValue, int.MaxValue);
    private static (float, int) Least => (float.MinValue, int.MinValue);
}
