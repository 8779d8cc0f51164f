namespace Zorvishek.School.Room;

/// <summary>
/// Curtains hang on windows without being part of them: their root is below that of the window, and one of their cells
/// high above it tells that the window has one.
/// </summary>
public sealed class CurtainRail(IRoomStorage storage, IRoomGrid grid)
{
    private const int RootLayer = 1;
    private const int TellingLayer = 5;

    public IRoomObject? On(IRoomObject window) =>
        grid.GetSpace()
            .FindBlockAt(
                window.RootX,
                TellingLayer,
                window.RootZ,
                block => block.GetParentObject().Is(RoomObjectSubCategory.VariousCurtain)
            )
            ?.GetParentObject();

    public IRoomObject? FreeWindow() =>
        storage
            .GetObjects()
            .FirstOrDefault(thing => thing.Is(RoomObjectSubCategory.RepairsWindow) && On(thing) is null);

    /// <summary>On the first window without a curtain.</summary>
    public bool Hang(IRoomObject curtain)
    {
        curtain.RemoveFromGrid();
        if (FreeWindow() is not { } window)
            return false;
        curtain.SetGrid(grid);
        curtain.AttachToGrid();
        Align(curtain, window);
        return true;
    }

    public static void Align(IRoomObject curtain, IRoomObject window)
    {
        window.GetLocation(out var x, out _, out var z, out var facing);
        curtain.SetLocation(x, RootLayer, z);
        curtain.SetDirection(x, z, facing);
    }
}
