using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Records;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>A kind of things, as its file in <c>assets/room</c> tells. The fields stand there in this order.</summary>
[StoredAs("MiniGames.Room.Game.RoomObjectPrototype")]
public sealed class RoomObjectPrototype : ContentData, IRoomObjectPrototype
{
    public const string Magic = "rop";
    public const int Version = 4;

    public RoomObjectFlags Flags;
    public int BlocksCount;
    public Block[] Blocks = [];
    public PortableModel? Model;

    /// <summary>The shop's picture.</summary>
    public PortableMaterial? Preview;
    public int MainCategory;
    public int SubCategory;
    public int LifeType;

    public int Price { get; set; }

    /// <summary>Where things of this kind come to stand; none where nothing is shown.</summary>
    [NotStored]
    public RoomSceneServices? Scene { get; set; }

    public int Category => MainCategory;
    public int Subcategory => SubCategory;

    public void AddBlock(IRoomBlockPrototype block)
    {
        Blocks = [.. Blocks, (Block)block];
        BlocksCount = Blocks.Length;
    }

    public void RemoveBlock(IRoomBlockPrototype block)
    {
        Blocks = [.. Blocks.Where(known => known != block)];
        BlocksCount = Blocks.Length;
    }

    public IReadOnlyList<IRoomBlockPrototype> GetBlocks() => Blocks;

    public int GetBlocksCount() => BlocksCount;

    public RoomObjectFlags GetFlags() => Flags;

    public void SetFlags(RoomObjectFlags flags) => Flags = flags;

    public IPortableModel? GetModel() => Model;

    public PortableModel? GetPortableModel() => Model;

    public void SetPortableModel(PortableModel? model) => Model = model;

    public RoomLifeType GetLifeType() => (RoomLifeType)LifeType;

    public IRoomObject CreateIRoomObject(
        RoomObjectVisualType visualType,
        IRoomObjectLife? lifeObject,
        bool createVisuals
    ) => RoomObjectPrototypeUtility.ToRoomObject(this, visualType, lifeObject, createVisuals);

    public void Free()
    {
        Model?.FreeResources();
        Preview?.Free();
    }

    public bool HasPreview() => Preview is not null;

    public void BuildPreview()
    {
        if (Preview is { HasTexture: true, BuiltTexture: null })
            Preview.BuildTexture();
    }

    public Texture2D? GetBuiltPreviewTexture() => Preview?.BuiltTexture;

    public void GetPreviewTextureData(out int width, out int height, out byte[]? bytes, out int format) =>
        (width, height, bytes, format) = Preview is { } preview
            ? (preview.TextureWidth, preview.TextureHeight, preview.TextureData, preview.TextureFormat)
            : (0, 0, null, 0);

    /// <summary>One cell, counted from the root of the thing when it faces north.</summary>
    [StoredAs("MiniGames.Room.Game.RoomObjectPrototype+Block")]
    public sealed class Block : IRoomBlockPrototype
    {
        public RoomBlockFlags Flags;
        public int X;
        public int Y;
        public int Z;

        public void GetTransform(out int x, out int y, out int z) => (x, y, z) = (X, Y, Z);

        public void SetTransform(int x, int y, int z) => (X, Y, Z) = (x, y, z);

        public RoomBlockFlags GetFlags() => Flags;

        public void SetFlags(RoomBlockFlags flags) => Flags = flags;
    }
}
