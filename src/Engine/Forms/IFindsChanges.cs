namespace Zorvishek.Engine.Forms;

/// <summary>
/// A widget whose inside the window can't see. It is asked in each frame, when everything has moved, and tells by
/// <see cref="Frames.WidgetFrames"/> what has to be drawn.
/// </summary>
internal interface IFindsChanges
{
    void FindChanges();
}
