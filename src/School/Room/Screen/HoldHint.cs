using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>Shows on the first bought thing that a finger which stays picks things up. Nothing else in the room tells it.</summary>
public sealed class HoldHint : IFrameStep
{
    private readonly HintsManager _manager;
    private readonly IRoomManipulator _manipulator;
    private readonly RoomPurchases _purchases;
    private readonly IRoomMiniGame _game;
    private readonly PopUp _popUp;
    private readonly IChannelDictor _dictor;
    private readonly Hint _hint;
    private IRoomObject? _bought;

    public HoldHint(
        HintsManager manager,
        IRoomManipulator manipulator,
        RoomPurchases purchases,
        IRoomMiniGame game,
        WorldView view,
        PopUp popUp,
        IChannelDictor dictor
    )
    {
        (_manager, _manipulator, _purchases, _game) = (manager, manipulator, purchases, game);
        (_popUp, _dictor) = (popUp, dictor);
        _hint = new Hint("HoldItem", HintsEnum.HoldItem, () => view.Camera.ToScreen(_bought!.GetBox()))
        {
            Dims = false,
            Holds = true,
        };
        manager.AddHintToList(_hint);
    }

    /// <summary>A thing is being bought, or was put down, and none has been picked up since.</summary>
    public bool IsToCome => _purchases.IsBuying || _bought?.IsOnGrid() == true;

    void IFrameStep.OnFrame()
    {
        if (_purchases.IsBuying)
            _bought = _manipulator.GetTarget();
        else if (_manipulator.GetTarget() is not null)
            _bought = null; // the child knows now

        var isWanted =
            _manager.AreWanted
            && _bought?.IsOnGrid() == true
            && !_purchases.IsBuying
            && !_game.IsInStore()
            && !_popUp.IsActive;
        if (isWanted == _hint.IsShown)
            return;
        if (isWanted && _hint.Show(checkShowHints: true))
            _dictor.Play(AudioDictors.Hold_Thing, breakCurrentDictor: false);
        else
            _hint.JustHideHint();
    }
}
