namespace Zorvishek.School.Portable;

/// <summary>The byte format of models. It is written in its newest version and read in each.</summary>
/// <exception cref="InvalidDataException">Reading throws it for damaged bytes, before it makes room for them.</exception>
public static class PortableModelSerialization
{
    private const uint EverythingIsThere = 127;

    /// <summary>Writes the whole model and closes the stream. Building a material lets go of its pixels: write before.</summary>
    public static void Serialize(PortableModel model, Stream stream)
    {
        using (stream)
        {
            var body = DataToBytes(model);
            var (magic, version, flags) = ((string?)PortableModel.Magic, PortableModel.Version, EverythingIsThere);
            var writer = new ModelWriter(stream);
            writer.Text(ref magic);
            writer.Value(ref version);
            writer.Value(ref flags);
            writer.Values(ref body);
        }
    }

    /// <summary>Reads a whole model and closes the stream. What follows the model is ignored.</summary>
    public static void Deserialize(PortableModel model, Stream stream)
    {
        using var all = new MemoryStream();
        using (stream)
            stream.CopyTo(all);
        Deserialize(model, all.GetBuffer().AsMemory(0, (int)all.Length));
    }

    public static void Deserialize(PortableModel model, ReadOnlyMemory<byte> bytes)
    {
        var reader = new ModelReader(bytes, 0);
        string? magic = null;
        var (version, flags, size) = (0, 0u, 0);
        reader.Text(ref magic);
        reader.Value(ref version);
        reader.Value(ref flags);
        reader.Value(ref size);

        // a body cut short may still hold all that counts
        BytesToData(model, reader.Take(Math.Min(size, reader.Left)), version);
        model.DeserialziedVersion = version;
    }

    /// <summary>One part alone, without a header; of a model all that follows its header.</summary>
    public static byte[] DataToBytes(IPortablePart part)
    {
        using var bytes = new MemoryStream();
        part.Exchange(new ModelWriter(bytes));
        return bytes.ToArray();
    }

    public static void BytesToData(IPortablePart part, ReadOnlyMemory<byte> bytes, int version) =>
        part.Exchange(new ModelReader(bytes, version));

    public static void SaveToFile(PortableModel model, string path) => Serialize(model, File.Create(path));

    public static void LoadFromFile(PortableModel model, string path) => Deserialize(model, File.OpenRead(path));
}
