using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Stage;

/// <summary>Room left free inside a row, column or grid, in whole units.</summary>
public readonly record struct Padding(int Left, int Bottom, int Right, int Top)
{
    public Padding(int all)
        : this(all, all, all, all) { }

    internal Area Inside(Area area) =>
        new(area.Left + Left, area.Bottom + Bottom, area.Width - Left - Right, area.Height - Bottom - Top);
}
