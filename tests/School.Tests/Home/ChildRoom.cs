using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Room;

namespace Zorvishek.School.Tests.Home;

/// <summary>A room without its scene: all that is put into it bears the child's number, by which it is known again.</summary>
internal sealed class ChildRoom
{
    private readonly int _child;
    private readonly RoomSaveFile _file;
    private readonly RoomCopies _copies;

    public ChildRoom(Household home, IChild child)
    {
        _child = child.ID;
        var paths = new RoomPaths(home.Get<DataFolder>());
        _file = new(home.Get<RecordCodec>(), paths);
        _copies = new(home.Api, paths, _file);
    }

    /// <summary>Since it was opened the school lacks what is here.</summary>
    public bool IsUnsent { get; private set; }

    public bool IsOwn => Things.All(thing => thing.Name == $"{_child}");

    private RoomSave.SavedObject[] Things => _file.Read(_child)?.RemovedObjects ?? [];

    public async Task Open() => IsUnsent = await _copies.Receive(_child);

    public void PutSomething()
    {
        RoomSave.SavedObject[] things = [.. Things, new() { Name = $"{_child}" }];
        _file.Write(
            _child,
            RoomSave.MakeDefaultSave() with
            {
                RemovedObjects = things,
                RemovedObjectsCount = things.Length,
            }
        );
    }

    public Task Send() => _copies.Send(_child);
}
