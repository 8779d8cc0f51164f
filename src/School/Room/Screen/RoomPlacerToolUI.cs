using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>
/// Tells a tap, which cares for a living thing, from a finger that stays and picks the thing up. What is picked up follows
/// the finger that holds it, or that holds its white button.
/// </summary>
public sealed class RoomPlacerToolUI : IFrameStep, IDisposable
{
    private const float HoldSeconds = 0.25f;
    private const float GrowsAfter = 0.1f;

    private readonly RoomDrag _drag;
    private readonly RoomPointer _pointer;
    private readonly WorldCamera _camera;
    private readonly IRoomManipulator _manipulator;
    private readonly PlacingButtons _buttons;
    private readonly IRoomLife _life;
    private readonly IRoomUI _ui;
    private readonly IRoomMiniGame _game;
    private readonly PopUp _popUp;
    private readonly IChannelUI_Effects _effects;
    private readonly FrameTimes _frames;
    private IRoomObject? _pressed;
    private bool _looksAround;
    private float _held;
    private bool _doMove;

    public RoomPlacerToolUI(
        RoomDrag drag,
        RoomPointer pointer,
        WorldView view,
        IRoomManipulator manipulator,
        PlacingButtons buttons,
        IRoomLife life,
        IRoomUI ui,
        IRoomMiniGame game,
        PopUp popUp,
        IChannelUI_Effects effects,
        FrameTimes frames
    )
    {
        (_drag, _pointer, _camera, _manipulator, _buttons) = (drag, pointer, view.Camera, manipulator, buttons);
        (_life, _ui, _game, _popUp, _effects, _frames) = (life, ui, game, popUp, effects, frames);
        drag.Pressed += Press;
        drag.Moved += Move;
        drag.Slipped += LookAround;
        drag.Released += Release;
        buttons.MovePressed += Take;
    }

    public void Dispose()
    {
        _drag.Pressed -= Press;
        _drag.Moved -= Move;
        _drag.Slipped -= LookAround;
        _drag.Released -= Release;
        _buttons.MovePressed -= Take;
    }

    void IFrameStep.OnFrame()
    {
        _manipulator.UpdateHover();
        if (_game.IsServerLocked)
            _buttons.Hide();
        else if (_manipulator.GetTarget() is { } target)
            Carry(target);
        else if (_pressed is not null)
            Hold(_pressed);
        else
            _buttons.Hide();
    }

    private void Press(Vector2 place)
    {
        _manipulator.UpdateHover();
        _held = -_frames.Delta; // this frame went by before the finger came: a long one made a tap a hold
        if (_manipulator.GetTarget() is { } target)
        {
            if (IsAt(target, place))
                Take();
        }
        else if (_manipulator.GetTile() is null) // one thing at a time
        {
            _pressed = ThingAt(place);
        }
    }

    private IRoomObject? ThingAt(Vector2 place) =>
        _manipulator.GetHoveredBlock() is not { } hovered ? TrashAt(place)
        : RoomUtility.Contains(hovered.Flags, RoomBlockFlags.Unselectable) ? null
        : hovered.GetParentObject();

    /// <summary>All that the thing takes up: a finger finds its way between a chair's legs.</summary>
    private bool IsAt(IRoomObject thing, Vector2 place) => _camera.ToScreen(thing.GetBox()).Contains(place);

    private IRoomObject? TrashAt(Vector2 place) =>
        _life
            .GetAllObjects()
            .Select(living => living.GetRoomObject())
            .FirstOrDefault(thing =>
                thing.Is(RoomObjectSubCategory.HiddenTrash) && thing!.IsOnGrid() && IsAt(thing, place)
            );

    private void Move(Vector2 place) => _pointer.Position = place;

    private void LookAround() => (_pressed, _looksAround) = (null, true);

    private void Release()
    {
        _doMove = false;
        if (_pressed?.GetLifeObject() is { } living && !_popUp.IsActive)
            Care(living);
        else if (_looksAround)
            _ui.UpdateLifeObjects(); // the trash that asks for the broom may be out of sight
        (_pressed, _looksAround) = (null, false);
    }

    /// <summary>The thing's foot stays as far from the finger as it is now. A curtain stays on its window.</summary>
    private void Take()
    {
        if (_manipulator.GetTarget() is not { } target || target.Is(RoomObjectSubCategory.VariousCurtain))
            return;
        _pointer.Grip = _camera.ToScreen(new Vector3(target.RootX, target.RootY, target.RootZ)) - _pointer.Position;
        _doMove = true;
    }

    private void Hold(IRoomObject thing)
    {
        if (thing.Is(RoomObjectSubCategory.HiddenTrash))
            return; // however long it is touched, it is swept
        _held += _frames.Delta;
        if (_held >= HoldSeconds)
        {
            _manipulator.SelectUnderCursor();
            _pressed = null;
            Take(); // the same finger goes on
            return;
        }
        if (_held > GrowsAfter)
            _buttons.Show(thing, (_held - GrowsAfter) / (HoldSeconds - GrowsAfter));
    }

    private void Carry(IRoomObject target)
    {
        if (_doMove)
        {
            var before = (target.RootX, target.RootY, target.RootZ);
            _manipulator.UpdateTargetLocation();
            if (before != (target.RootX, target.RootY, target.RootZ))
                _effects.Play(UI_Effects.General_13_11);
        }
        _buttons.Show(target, size: 1);
    }

    private void Care(IRoomObjectLife living)
    {
        living.Interact();
        _life.SaveLifeObject(living);
        _ui.UpdateLifeObjects();
    }
}
