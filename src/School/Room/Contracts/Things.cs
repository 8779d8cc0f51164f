using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>One cell of a kind of things, counted from the thing's root.</summary>
public interface IRoomBlockPrototype
{
    void GetTransform(out int x, out int y, out int z);
    void SetTransform(int x, int y, int z);
    RoomBlockFlags GetFlags();
    void SetFlags(RoomBlockFlags flags);
}

/// <summary>A kind of things: what the shop sells and the room's things are made of.</summary>
public interface IRoomObjectPrototype
{
    /// <summary>Saved rooms and the server's price list know the kind by it.</summary>
    string? Name { get; }

    /// <summary>In tickets.</summary>
    int Price { get; set; }

    /// <summary>A <see cref="RoomObjectMainCategory"/>.</summary>
    int Category { get; }

    /// <summary>A <see cref="RoomObjectSubCategory"/>.</summary>
    int Subcategory { get; }
    void AddBlock(IRoomBlockPrototype block);
    void RemoveBlock(IRoomBlockPrototype block);
    IReadOnlyList<IRoomBlockPrototype> GetBlocks();
    int GetBlocksCount();
    RoomObjectFlags GetFlags();
    void SetFlags(RoomObjectFlags flags);
    IRoomObject CreateIRoomObject(RoomObjectVisualType visualType, IRoomObjectLife? lifeObject, bool createVisuals);
    IPortableModel? GetModel();
    RoomLifeType GetLifeType();

    /// <summary>Gives back what was built of the model and of the shop's picture.</summary>
    void Free();
    void BuildPreview();
    Texture2D? GetBuiltPreviewTexture();
    void GetPreviewTextureData(out int width, out int height, out byte[]? bytes, out int format);
    bool HasPreview();
}

/// <summary>A thing that stands in the room or is put aside for it.</summary>
public interface IRoomObject
{
    int RootX { get; }
    int RootY { get; }
    int RootZ { get; }
    RoomObjectFlags Flags { get; }
    void Initialize(IRoomObjectPrototype? prototype);

    /// <param name="isManualPlacing">Somebody puts the thing down, it was not simply loaded.</param>
    void SetLifeObject(IRoomObjectLife? lifeObject, bool isManualPlacing);
    void SetVisual(IPortableModel? model, RoomObjectVisualType visualType);
    IRoomGrid? GetGrid();
    void SetGrid(IRoomGrid? grid);

    /// <summary>The thing's own cells.</summary>
    IRoomSpace GetInternalSpace();
    void AttachToGrid();
    void RemoveFromGrid();
    void AddBlock(IRoomBlock block);
    void RemoveBlock(IRoomBlock block);

    /// <summary>All that stands on the thing moves and turns with it, and is asked, too.</summary>
    bool CanSetLocation(int x, int y, int z, out RoomBlockFlags failFlags);
    void SetLocation(int x, int y, int z);
    bool CanTurnAround(int pivotX, int pivotZ, bool clockwise, out RoomBlockFlags failFlags);
    void TurnAround(int pivotX, int pivotZ, bool clockwise);
    bool CanSetDirection(int pivotX, int pivotZ, RoomDirection faceDirection, out RoomBlockFlags failFlags);
    void SetDirection(int pivotX, int pivotZ, RoomDirection faceDirection);
    void GetLocation(out int x, out int y, out int z, out RoomDirection facing);

    /// <summary>Puts the thing on what is under its root; only the root counts.</summary>
    void Remount();

    /// <summary>What the thing stands on.</summary>
    IRoomObject? GetMount();
    IReadOnlyList<IRoomObject> GetMounties();
    int GetMountiesCount();
    IRoomObject GetMounty(int index);
    Node? GetTransform();
    bool RaycastVisual(Ray ray, float distance, out float outDistance, out Vector3 outNormal);
    IRoomObjectPrototype? GetPrototype();
    IRoomObjectLife? GetLifeObject();
    bool IsOnGrid();
    void PlayAnimation(string name);
    void PlayAnimationWithTag(string tag);

    /// <summary>Takes the thing and all that stands on it out of the world. What it is and where it stood remains.</summary>
    void Kill();
    void Free();
}
