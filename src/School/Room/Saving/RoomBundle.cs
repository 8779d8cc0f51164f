using System.Text;

namespace Zorvishek.School.Room;

/// <summary>A room's folder in one piece, as the server keeps it: name, length and bytes of each file.</summary>
public static class RoomBundle
{
    public static byte[] Pack(string folder) =>
        Pack(
            Directory
                .GetFiles(folder)
                .Where(file => !file.EndsWith(".tmp", StringComparison.Ordinal)) // being written when the program was killed
                .ToDictionary(file => Path.GetFileName(file), File.ReadAllBytes)
        );

    /// <summary>The same files always give the same bytes.</summary>
    public static byte[] Pack(IReadOnlyDictionary<string, byte[]> files)
    {
        using var bundle = new MemoryStream();
        using var writer = new BinaryWriter(bundle);
        foreach (var (name, bytes) in files.OrderBy(file => file.Key, StringComparer.Ordinal))
        {
            writer.Write(name);
            writer.Write(bytes.Length);
            writer.Write(bytes);
        }
        return bundle.ToArray();
    }

    /// <summary>All of it or nothing. Files that would leave the folder are passed over.</summary>
    /// <exception cref="InvalidDataException">The bundle ends too early, or claims what it does not hold.</exception>
    public static IReadOnlyDictionary<string, byte[]> Unpack(byte[] bundle)
    {
        var files = new Dictionary<string, byte[]>();
        using var reader = new BinaryReader(new MemoryStream(bundle), Encoding.UTF8);
        try
        {
            while (reader.BaseStream.Position < bundle.Length)
            {
                var name = reader.ReadString();
                var length = reader.ReadInt32();
                if (length < 0 || length > bundle.Length - reader.BaseStream.Position)
                    throw new InvalidDataException($"The room's file {name} claims {length} bytes.");
                var bytes = reader.ReadBytes(length);
                if (IsPlain(name))
                    files[name] = bytes;
            }
        }
        catch (Exception damage) when (damage is EndOfStreamException or FormatException)
        {
            throw new InvalidDataException("The room's bundle is cut short.", damage);
        }
        return files;
    }

    private static bool IsPlain(string name) =>
        name is not ("" or "." or "..") && name.AsSpan().IndexOfAny("/\\:\0") < 0 && name.Length < 128;
}
