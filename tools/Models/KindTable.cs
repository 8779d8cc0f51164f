/*
 * Turns each row of the table into a prototype file: Read joins the row's numbers, model, picture,
 * flags and blocks, GroundShade adds the shade, and RoomObjectPrototypeUtility saves the result.
 * The folder is emptied of .bytes files first and then filled in parallel, so Read builds a kind
 * of its own for each row and keeps no state between them. A number or block flag that cannot be
 * read throws, and so does a picture that comes out clear.
 */
using System.Globalization;
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Portable;
using Zorvishek.School.Room;

namespace Zorvishek.Models;

/// <summary>The kinds of things in <c>art/room/kinds.csv</c>, each with its model and its picture beside the table.</summary>
internal static class KindTable
{
    /// <summary>Makes the file of every kind. Those of kinds that are gone go as well.</summary>
    public static void WriteThings(string sources, string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var old in Directory.GetFiles(folder, "*.bytes"))
            File.Delete(old);
        var codec = new RecordCodec(new RecordClasses(typeof(RoomObjectPrototype).Assembly));
        // Skip(1) passes over the header. An exception in a row comes out wrapped in an
        // AggregateException, when the old files are already gone.
        Parallel.ForEach(
            File.ReadLines(Path.Combine(sources, "kinds.csv")).Skip(1),
            row => RoomObjectPrototypeUtility.SaveToDirectory(codec, Read(sources, row), folder)
        );
    }

    private static RoomObjectPrototype Read(string sources, string row)
    {
        var columns = row.Replace("\"", "").Split(',', 8); // the last column has commas of its own
        var name = columns[0];
        var kind = new RoomObjectPrototype
        {
            Name = name,
            MainCategory = Number(columns[2]),
            SubCategory = Number(columns[3]),
            LifeType = Number(columns[4]),
            Price = Number(columns[5]),
            Model = GltfFile.Read(Path.Combine(sources, "models", name + ".glb")),
            Preview = new PortableMaterial(),
        };
        kind.Preview.SetTexture(Picture(Path.Combine(sources, "pictures", name + ".webp")), name);
        // Words add up, so "top floor" sets both flags; any word but top counts as the floor.
        foreach (var flag in columns[6].Split(' '))
            kind.Flags |= flag == "top" ? RoomObjectFlags.PlaceOnTop : RoomObjectFlags.PlaceOnFloor;
        foreach (var blocks in columns[7].Split(' '))
            AddBlocks(kind, blocks);
        if (IsHouse(kind))
            kind.Model.Materials[0].ShaderName = "Room/House"; // it ends where the room ends
        // Needs the kind's category, name and model to be set. Its material goes to the end of the
        // list, so index 0 stays the model's own.
        GroundShade.AddTo(kind);
        return kind;
    }

    private static bool IsHouse(RoomObjectPrototype kind) =>
        (RoomObjectSubCategory)kind.SubCategory
            is RoomObjectSubCategory.RepairsFloor
                or RoomObjectSubCategory.RepairsWall
        || kind.Name == "start_corner";

    /// <summary>The shop shows it flat: its upper row comes first, unlike in the textures of models.</summary>
    private static Pixels Picture(string path)
    {
        var picture = Pixels.Decode(File.ReadAllBytes(path));
        // An opaque thing on a twentieth of the picture averages 255 / 20 = 12.75 and passes; only
        // a nearly clear picture falls under 8.
        if (picture.Data.Average(colour => colour.A) < 8) // our decoder misreads some files
            throw new InvalidDataException($"{path} comes out clear: write it with webp:alpha-filtering=0.");
        // Rows change places but each keeps its order from left to right: a b over c d becomes c d
        // over a b.
        Color[] turned = [.. picture.Data.Chunk(picture.Width).Reverse().SelectMany(row => row)];
        return new Pixels(picture.Width, picture.Height, turned);
    }

    /// <param name="blocks">Three ranges of cells and their flags, such as 0..1,0,0..3:GM.</param>
    private static void AddBlocks(RoomObjectPrototype kind, string blocks)
    {
        var parts = blocks.Split(':');
        // A lone number gives an array of one, so [0] and [^1] are the same cell and the loops
        // need no special case. Both ends count: 0..1,0,0..3 makes 2 * 1 * 4 = 8 blocks.
        var ranges = parts[0].Split(',').Select(range => range.Split("..").Select(Number).ToArray()).ToArray();
        var flags = parts[1].Aggregate(RoomBlockFlags.None, (all, letter) => all | Flag(letter));
        for (var x = ranges[0][0]; x <= ranges[0][^1]; x++)
        {
            for (var y = ranges[1][0]; y <= ranges[1][^1]; y++)
            {
                for (var z = ranges[2][0]; z <= ranges[2][^1]; z++)
                {
                    var block = new RoomObjectPrototype.Block { Flags = flags };
                    block.SetTransform(x, y, z);
                    kind.AddBlock(block);
                }
            }
        }
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// Case matters: W needs a wall, while w is one.
    /// </summary>
    private static RoomBlockFlags Flag(char letter) =>
        letter switch
        {
            'M' => RoomBlockFlags.Mountable,
            'G' => RoomBlockFlags.RequiresGround,
            'T' => RoomBlockFlags.Transparent,
            'N' => RoomBlockFlags.RequiresNonTransparent,
            'F' => RoomBlockFlags.Floor,
            'U' => RoomBlockFlags.Unselectable,
            'W' => RoomBlockFlags.RequiresWall,
            'w' => RoomBlockFlags.Wall,
            'C' => RoomBlockFlags.CloudOrigin,
            _ => throw new InvalidDataException($"No block has a flag {letter}."),
        };
}
