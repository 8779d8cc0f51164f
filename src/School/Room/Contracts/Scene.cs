using Microsoft.Xna.Framework;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>The open room: how it is loaded, kept and left.</summary>
public interface IRoomMiniGame
{
    /// <summary>A purchase waits for the server: the room can't be saved now.</summary>
    bool IsServerLocked { get; }
    void OpenStore();
    void OpenRoom();
    bool IsInStore();

    /// <summary>Saves, then leaves.</summary>
    void Exit();

    /// <summary>Leaves at once.</summary>
    void ExitHard();
    void Save();

    /// <summary>For changes that end by themselves: the child may just have something in its hands.</summary>
    void SaveWhenFree();
    void Load();
    void ExportToServer();
    void IncServerLock();
    void DecServerLock();
    void ForceClear();

    /// <summary>Called when the desk stands again.</summary>
    Action? OnSceneLoaded { get; set; }
}

/// <summary>The tool that takes, moves, turns and places things.</summary>
public interface IRoomManipulator
{
    void BeginManipulationWithPrototype(IRoomObjectPrototype prototype, RoomDirection facing = RoomDirection.North);
    void BeginRestoreManipulation(IRoomObject target);
    void BeginWallReplacement(IRoomObjectPrototype prototype);
    void BeginFloorReplacement(IRoomObjectPrototype prototype);

    /// <param name="justRemove">Out of the room; else back to where it was.</param>
    void CancelManipulation(bool justRemove);

    /// <summary>The thing in the hand may stand where it is now.</summary>
    bool IsFitting { get; }
    void FinishManipulation();

    /// <summary>Tells why a new thing can't stand here, and gives it back to the shop. Nobody has paid for it.</summary>
    void GiveBack();
    void RestoreCurtain(IRoomObject curtain);

    /// <summary>Tells the child when it has to hang a window first.</summary>
    bool HasWindowForCurtain();
    void NewCurtain(IRoomObjectPrototype prototype);
    IRoomObject? GetTarget();
    IRoomBlock? GetTargetBlock();
    IRoomBlock? GetHoveredBlock();

    /// <summary>The kind of floor or wall in the hand.</summary>
    IRoomObjectPrototype? GetTile();

    /// <summary>Chooses the tile under the finger to be replaced.</summary>
    /// <returns>False where none can be.</returns>
    bool AimTile();

    /// <summary>Lays the tile in the hand on the chosen one.</summary>
    void FinishFloorReplacement();
    void FinishWallReplacement();

    /// <summary>The tile goes back to where it came from.</summary>
    void CancelReplacement();
    void UpdateHover();
    void SelectUnderCursor();
    void TurnTarget(bool clockwise);
    void UpdateTargetLocation();
    bool IsPlacementInProgress();
    bool IsWallReplacementInProgress();
    bool IsFloorReplacementInProgress();
}

/// <summary>The shop's screen.</summary>
public interface IRoomStoreUI
{
    void Setup();
    void BuyPrototype(int index);
    void Show();
    void Hide();
    bool IsShopRoomActive { get; }
}

/// <summary>What the child is about to pay.</summary>
public interface IRoomPurchases
{
    /// <summary>The shop opens again, or the child leaves: what is not paid goes back.</summary>
    void Drop();
}

/// <summary>Where in the room the child looks.</summary>
public interface IRoomCamera
{
    void SetPosition(float x, float z);

    /// <param name="y">Along the room's length.</param>
    void GetPosition(out float x, out float y);

    /// <summary>Moves the picture, if the thing is out of free sight.</summary>
    void LookAt(IRoomObject thing);
}

/// <summary>The buttons over the room, and the clouds that tell what a living thing needs.</summary>
public interface IRoomUI
{
    void SetStoreButtonInteractable(bool value);
    void SetExitButtonInteractable(bool value);
    void Show();
    void Hide();
    void UpdateLifeObjects();
}

/// <summary>One particle effect.</summary>
public interface IRoomVFX
{
    void Play(Vector3 at, IRoomObject? target, IRoomBlock? targetBlock, Node? attachment);
    bool IsPlaying();
}

public interface IRoomVFXPool
{
    IRoomVFX? GetVFX(string name);
}

/// <summary>The animals' voices.</summary>
public interface IRoomAudio
{
    void AnimationEvent(IRoomObject? roomObject, string animationTag);
}
