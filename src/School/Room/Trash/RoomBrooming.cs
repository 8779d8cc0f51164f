/*
 * Moves the broom through the room and decides which piece of trash may ask for it. TryBrooming
 * chooses a target, gets a path from BroomPaths and starts the run; from then on OnFrame does one
 * thing a frame: walk towards the current point, go on to the next, sweep for a second, or remove
 * the trash. SweepAway calls TryBrooming again for the nearest piece left. With none left the
 * broom is hidden, the trash clock is reset and Swept is raised.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>The broom. It sweeps from one piece of trash to the next until the room is clean, then it rests unseen.</summary>
public sealed class RoomBrooming : IRoomBrooming, IFrameStep
{
    private const float Speed = 2;
    private const float SweepSeconds = 1;
    private const float TurnsPerSecond = 3;
    /// <summary>
    /// At 60 frames a second a step is about 0.03 of a cell, well inside this distance, so the
    /// broom does not step over its point; a higher Speed narrows that.
    /// </summary>
    private const float Arrived = 0.1f;

    /// <summary>Of the picture. What lies there is half hidden.</summary>
    private const float Margin = 0.08f;

    private readonly IRoomStorage _storage;
    private readonly IRoomStore _store;
    private readonly IRoomLife _life;
    private readonly IRoomTrashSimulation _trash;
    private readonly IChannelUI_Effects _effects;
    private readonly FrameTimes _frames;
    private readonly WorldCamera _camera;
    private readonly Node _broom;
    private readonly BroomPaths _paths;
    private List<Point> _path = [];
    private IRoomObject? _targetTrash;
    private int _pointIndex;
    private float _broomTimer;
    /// <summary>
    /// The unique ID of the piece that may ask, 0 while none was named.
    /// </summary>
    private int _notificationLock;
    private bool _isBroomingInProgress;

    public RoomBrooming(
        RoomSceneServices scene,
        IRoomStorage storage,
        IRoomStore store,
        IRoomGrid grid,
        IRoomLife life,
        IRoomTrashSimulation trash,
        IChannelUI_Effects effects,
        FrameTimes frames,
        WorldCamera camera
    )
    {
        (_storage, _store, _life, _trash, _effects, _frames) = (storage, store, life, trash, effects, frames);
        _camera = camera;
        storage.GetMaxSize(out var width, out var height);
        _paths = new BroomPaths(grid.GetSpace(), width, height);
        _broom = scene.World.Add(new Node("Broom") { LocalPosition = Vector3.Up, Active = false });
    }

    public event Action? Swept;

    public bool IsBrooming() => _isBroomingInProgress;

    /// <summary>
    /// Keeps the piece that asks while it lies in the room and in view; otherwise the first piece
    /// in view takes over, and with none in view the old ID stays. TrashBroomInteraction compares
    /// the result with the ID of its own piece.
    /// </summary>
    public int GetNotificationLock()
    {
        var trash = Trash().ToList();
        if (trash.Find(IsLocked) is not { } asking || !IsSeen(asking))
            _notificationLock = trash.Find(IsSeen)?.GetLifeObject()?.GetUniqueID() ?? _notificationLock;
        return _notificationLock;

        bool IsLocked(IRoomObject piece) => piece.GetLifeObject()?.GetUniqueID() == _notificationLock;
    }

    /// <summary>
    /// The first piece to attach wins; later ones change nothing while the lock is not 0.
    /// </summary>
    public void LockNotification(int id) => _notificationLock = _notificationLock == 0 ? id : _notificationLock;

    public void TryBrooming(IRoomObject? target)
    {
        _targetTrash = target ?? NearestTrash();
        if (_targetTrash is null)
        {
            _isBroomingInProgress = _broom.Active = false;
            _trash.ResetTrashTime();
            Swept?.Invoke();
            return;
        }

        // Find gives null only when an end lies outside the grid, since its second try goes
        // through taken cells. A call during a run drops the old path and starts from where the
        // broom is.
        _path =
            _paths.Find(
                new Point((int)_broom.LocalPosition.X, (int)_broom.LocalPosition.Z),
                new Point(_targetTrash.RootX, _targetTrash.RootZ)
            ) ?? throw new InvalidOperationException("Failed to create a path for a broom");
        (_pointIndex, _broomTimer) = (0, 0);
        _isBroomingInProgress = true;
        _effects.Play(UI_Effects.General_13_8);
        Show();
    }

    void IFrameStep.OnFrame()
    {
        if (!_isBroomingInProgress)
            return;

        var way = Above(_path[_pointIndex]) - _broom.LocalPosition;
        if (way.Length() >= Arrived)
            Move(Vector3.Normalize(way));
        else if (_pointIndex < _path.Count - 1)
            GoOn();
        else if (_broomTimer < SweepSeconds)
            _broomTimer += _frames.Delta;
        else
            SweepAway();
    }

    private static Vector3 Above(Point cell) => new(cell.X, 1, cell.Y);

    private IEnumerable<IRoomObject> Trash() =>
        _storage
            .GetObjects()
            .Where(thing => thing.GetPrototype()?.Subcategory == (int)RoomObjectSubCategory.HiddenTrash);

    private bool IsSeen(IRoomObject trash)
    {
        var place = _camera.ToViewport(new(trash.RootX, trash.RootY, trash.RootZ));
        // Places are parts of the picture: x 0.5 with y 0.95 is out, as 0.95 is over 0.92.
        return Math.Min(place.X, place.Y) > Margin && Math.Max(place.X, place.Y) < 1 - Margin;
    }

    private IRoomObject? NearestTrash() =>
        Trash().MinBy(trash => Vector3.Distance(new(trash.RootX, trash.RootY, trash.RootZ), _broom.LocalPosition));

    private void Show()
    {
        // The children tell whether the model was spawned already; without a prototype or model
        // the run goes on unseen and the next call tries again.
        if (_broom.Children.Count == 0 && _store.FindPrototype("broom")?.GetModel() is { } model)
            model.Spawn(_broom);
        _broom.Active = true;
    }

    private void Move(Vector3 direction)
    {
        _broom.LocalPosition += direction * Speed * _frames.Delta;
        // Facing along +Z is angle 0, so a way along +X gives 90 degrees. Min keeps a frame longer
        // than a third of a second from turning past the heading.
        var heading = Quaternion.CreateFromAxisAngle(Vector3.Up, MathF.Atan2(direction.X, direction.Z));
        _broom.LocalRotation = Quaternion.Slerp(
            _broom.LocalRotation,
            heading,
            Math.Min(1, TurnsPerSecond * _frames.Delta)
        );
    }

    /// <summary>To the next free cell of the way: over things the broom jumps.</summary>
    private void GoOn()
    {
        var next = _pointIndex + 1;
        // With point 1 reached and points 2 and 3 taken, next becomes 4 and the broom is set there
        // at once. The last point is not skipped even if taken, as it is the target's cell.
        while (next < _path.Count - 1 && _paths.IsTaken(_path[next]))
            next++;
        if (next > _pointIndex + 1)
            _broom.LocalPosition = Above(_path[next]);
        _pointIndex = next;
    }

    private void SweepAway()
    {
        var trash = _targetTrash!;
        if (trash.GetLifeObject() is { } life)
            _life.DeleteLifeObject(life);
        // The piece must leave the storage before TryBrooming searches it, or the nearest trash
        // could be this one again.
        _storage.DeleteObjectFromEverywhere(trash);
        trash.Kill();
        TryBrooming(null);
    }
}
