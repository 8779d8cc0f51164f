/*
 * Packs kinds of things into files and reads them back, makes things for the room from a kind, and
 * measures such things by their cells. A file holds the magic, the version, from version 4 on a
 * number for the packing, then the size and the bytes. Reading goes from LoadFromDirectory over
 * LoadFromFile and LoadFromDisk to Deserialize, which picks the form by the version and passes the
 * result through Checked. Damage found there surfaces as InvalidDataException, and LoadFromFile
 * turns it into null.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using Microsoft.Xna.Framework;
using Zorvishek.Engine;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Reads and writes the files of kinds, makes things of a kind, and measures things that stand.</summary>
public static class RoomObjectPrototypeUtility
{
    /// <summary>Where the kinds are that came with the program.</summary>
    public static readonly string Folder = Assets.At("room", "things");

    /// <summary>
    /// Written into the file and compared on reading: with another number here, files that already
    /// carry 1 would be taken for unpacked ones.
    /// </summary>
    private const int Gzip = 1;

    /// <summary>
    /// Closes the output, because the BinaryWriter owns the stream it writes to; SaveToDirectory
    /// relies on that to close its file.
    /// </summary>
    public static void Serialize(RecordCodec codec, RoomObjectPrototype prototype, Stream output)
    {
        // Packed in memory first, since the size stands before the bytes. The inner using must end
        // before the length is read: only disposing the GZipStream writes the last of the packed
        // data, and leaveOpen keeps the memory usable after that.
        using var data = new MemoryStream();
        using (var packer = new GZipStream(data, CompressionLevel.SmallestSize, leaveOpen: true))
            packer.Write(codec.WritePlain(prototype));

        using var writer = new BinaryWriter(output);
        writer.Write(RoomObjectPrototype.Magic);
        writer.Write(RoomObjectPrototype.Version);
        writer.Write(Gzip);
        writer.Write((int)data.Length);
        writer.Write(data.GetBuffer(), 0, (int)data.Length);
    }

    /// <exception cref="InvalidDataException">The file is damaged, or holds something else.</exception>
    public static RoomObjectPrototype Deserialize(RecordCodec codec, Stream input)
    {
        try
        {
            using var reader = new BinaryReader(input);
            reader.ReadString(); // whatever the magic, the version tells what follows
            var version = reader.ReadInt32();
            // Version 3 has no such number and its bytes count as unpacked; versions 1 and 2 have
            // none either and go to FromBytes.
            var compression = version >= 4 ? reader.ReadInt32() : 0;
            var size = reader.ReadInt32();
            var rest = input.Length - input.Position;
            // Tested before the bytes are read, as ReadBytes would return fewer without complaint:
            // a size of 500 with 200 left throws here. The input must be able to tell its length
            // and position.
            if (size < 0 || size > rest)
                throw new InvalidDataException($"The file claims {size} bytes and has {rest}.");
            var data = reader.ReadBytes(size);
            return Checked(
                version <= 2 ? FromBytes(data, version)
                : compression == Gzip ? codec.ReadPlain<RoomObjectPrototype>(Unpack(data))
                : codec.ReadPlain<RoomObjectPrototype>(data)
            );
        }
        catch (Exception damage) when (damage is EndOfStreamException or GraphFormatException or FormatException)
        {
            throw new InvalidDataException("The file of a kind of things is damaged.", damage);
        }
    }

    /// <summary>None when the file is damaged: one broken thing must not close the room.</summary>
    public static RoomObjectPrototype? LoadFromFile(RecordCodec codec, string path)
    {
        // Stands before the try: FileNotFoundException is an IOException, so the catch below would
        // turn a missing file into null.
        if (!File.Exists(path))
            throw new FileNotFoundException("Coudn't load an asset at " + path);
        try
        {
            return LoadFromDisk(codec, path);
        }
        catch (Exception damage) when (damage is InvalidDataException or IOException)
        {
            Logger.LogError($"Failed to deserialize \"{Path.GetFileName(path)}\".\n{damage}");
            return null;
        }
    }

    /// <summary>All kinds of a folder, by their names. On workers: a hundred models take a while to unpack.</summary>
    public static async Task<IReadOnlyList<RoomObjectPrototype>> LoadFromDirectory(
        RecordCodec codec,
        string folder,
        CancellationToken cancel = default
    )
    {
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.bytes") : [];
        Array.Sort(files, StringComparer.Ordinal);
        // Each worker fills only its own slot, so no lock is needed and the order of the sorted
        // names survives; the slots of damaged files stay null and drop out at the end.
        var read = new RoomObjectPrototype?[files.Length];
        await Parallel.ForAsync(
            0,
            files.Length,
            cancel,
            (i, _) =>
            {
                read[i] = LoadFromFile(codec, files[i]);
                return ValueTask.CompletedTask;
            }
        );
        return [.. read.OfType<RoomObjectPrototype>()];
    }

    public static RoomObjectPrototype LoadFromDisk(RecordCodec codec, string path) =>
        Deserialize(codec, new MemoryStream(File.ReadAllBytes(path)));

    public static void SaveToDirectory(RecordCodec codec, RoomObjectPrototype prototype, string folder)
    {
        Directory.CreateDirectory(folder);
        Serialize(codec, prototype, File.Create(Path.Combine(folder, prototype.Name + ".bytes")));
    }

    /// <summary>The form without a graph that the first two versions had: cells and model, nothing of the shop.</summary>
    public static RoomObjectPrototype FromBytes(byte[] bytes, int version)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        // The initialisers run from top to bottom, which is the order of the fields in the bytes:
        // moving one, here or in Block, would misread all that follows. Version 1 has no name.
        // Each cell takes 16 bytes, and the model starts right where the last cell ends.
        var prototype = new RoomObjectPrototype
        {
            Name = version > 1 ? reader.ReadString() : null,
            Flags = (RoomObjectFlags)reader.ReadInt32(),
            Model = new PortableModel(),
        };
        var count = reader.ReadInt32();
        for (var i = 0; i < count; i++)
        {
            prototype.AddBlock(
                new RoomObjectPrototype.Block
                {
                    Flags = (RoomBlockFlags)reader.ReadInt32(),
                    X = reader.ReadInt32(),
                    Y = reader.ReadInt32(),
                    Z = reader.ReadInt32(),
                }
            );
        }
        PortableModelSerialization.Deserialize(prototype.Model, reader.BaseStream);
        return prototype;
    }

    public static RoomObject ToRoomObject(
        RoomObjectPrototype prototype,
        RoomObjectVisualType visualType,
        IRoomObjectLife? lifeObject,
        bool createVisuals
    )
    {
        var made = new RoomObject(prototype.Scene);
        made.Initialize(prototype);
        if (createVisuals)
        {
            made.InitializeBlocks();
            // what lives shows and hides parts of its model
            var lives = lifeObject is not null || prototype.GetLifeType() != RoomLifeType.None;
            // None stays None even for what lives; any other visual becomes Animate for it.
            made.SetVisual(
                prototype.Model,
                lives && visualType != RoomObjectVisualType.None ? RoomObjectVisualType.Animate : visualType
            );
        }
        made.SetLifeObject(lifeObject, isManualPlacing: false);
        return made;
    }

    /// <summary>Around the middles of the thing's cells: a thing of one cell is a point.</summary>
    public static void GetBounds(IRoomObject placed, out Vector3 centre, out Vector3 halfExtents)
    {
        var blocks = placed.GetInternalSpace().GetAllBlocks();
        RoomUtility.HardAssert(blocks.Count > 0, "Invalid room object: no blocks!");
        // Each limit starts at the far end of the range, so the first block replaces both. Cells
        // at x 2 and 4 give centre 3 and half extent 1.
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var block in blocks)
        {
            low = Vector3.Min(low, block.GetWorldPosition());
            high = Vector3.Max(high, block.GetWorldPosition());
        }
        (centre, halfExtents) = ((high + low) / 2, (high - low) / 2);
    }

    /// <summary>Around the thing's cells.</summary>
    public static BoundingBox GetBox(this IRoomObject placed)
    {
        GetBounds(placed, out var centre, out var half);
        // GetBounds reaches only to the positions of the outer cells; without HalfUnit a thing of
        // one cell would have a box without size.
        half += RoomBlock.HalfUnit;
        return new BoundingBox(centre - half, centre + half);
    }

    /// <summary>The block nearest to the room's corner.</summary>
    public static IRoomBlock? FindOrigin(IRoomObject placed) =>
        placed.GetInternalSpace().GetAllBlocks().MinBy(b => Math.Abs(b.X) + Math.Abs(b.Y) + Math.Abs(b.Z));

    /// <summary>The block over which the cloud with the thing's need stands.</summary>
    public static IRoomBlock? FindCloudOrigin(IRoomObject placed) =>
        placed.GetInternalSpace().FindBlock(block => RoomUtility.Contains(block.Flags, RoomBlockFlags.CloudOrigin))
        ?? FindOrigin(placed);

    private static byte[] Unpack(byte[] packed)
    {
        // a packed stream ends with its unpacked length; nothing shrinks to less than a thousandth
        var length = packed.Length < 4 ? 0 : BinaryPrimitives.ReadUInt32LittleEndian(packed.AsSpan(^4));
        // Refuses before allocating: 100 packed bytes may claim 110000 at most. The factor is a
        // long, so the product is not cut to an int.
        if (length > packed.Length * 1100L)
            throw new InvalidDataException($"{packed.Length} packed bytes claim to be {length}.");
        // The array is not zeroed, but ReadExactly fills it wholly or throws EndOfStreamException,
        // which Deserialize reports as damage. A byte left over after that means the claimed
        // length was too small.
        var data = GC.AllocateUninitializedArray<byte>((int)length);
        using var unpacker = new GZipStream(new MemoryStream(packed), CompressionMode.Decompress);
        unpacker.ReadExactly(data);
        return unpacker.ReadByte() < 0
            ? data
            : throw new InvalidDataException("The packed bytes go on after their end.");
    }

    /// <summary>
    /// Missing Blocks fail too, since null equals no count. What passes has BlocksCount cells and
    /// no null among them.
    /// </summary>
    private static RoomObjectPrototype Checked(RoomObjectPrototype read) =>
        read.BlocksCount == read.Blocks?.Length && !read.Blocks.Contains(null)
            ? read
            : throw new InvalidDataException("The file tells of other cells than it has.");
}
