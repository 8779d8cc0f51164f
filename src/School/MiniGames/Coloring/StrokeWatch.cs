using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

/// <summary>Looks at the drawing after each stroke, one after the other, and completes the fields that are nearly painted.</summary>
/// <param name="threshold">The share beyond which a field completes itself.</param>
/// <param name="beginsEmpty">Otherwise the first look only tells what is there already.</param>
internal sealed class StrokeWatch(
    DrawingJudge judge,
    IDrawController controller,
    Func<float> threshold,
    bool beginsEmpty
)
{
    private readonly FieldWatch _fields = new(beginsEmpty);

    /// <summary>The drawing after each stroke that is not measured yet.</summary>
    private readonly Queue<Pixels> _strokes = [];

    /// <inheritdoc cref="FieldWatch.IsFull"/>
    public bool IsFull => _fields.IsFull;

    public async void Look()
    {
        _strokes.Enqueue(controller.GetColors());
        if (_strokes.Count > 1)
            return; // another one is being measured
        try
        {
            while (_strokes.TryPeek(out var drawing))
            {
                _fields.Note(await judge.Measure(drawing));
                _strokes.Dequeue();
                // a finger on the sheet may just be painting over the field
                if (_strokes.Count == 0 && !controller.IsDrawing)
                    Complete();
            }
        }
        catch (OperationCanceledException) { }
        catch (Exception e) // the child paints on, only without this help
        {
            Logger.LogException(e);
            _strokes.Clear();
        }
    }

    private void Complete()
    {
        foreach (var field in _fields.NearlyPainted(threshold()))
        {
            controller.FillField(field);
            _fields.NoteCompleted(field);
        }
    }
}
