namespace Zorvishek.School.Room;

/// <summary>The cells of everything that stands in the room.</summary>
public sealed class RoomGrid : IRoomGrid
{
    private readonly RoomSpace _space = new();

    public void AddBlock(IRoomBlock block) => _space.AddBlock(block);

    public void RemoveBlock(IRoomBlock block) => _space.RemoveBlock(block);

    public IRoomSpace GetSpace() => _space;
}
