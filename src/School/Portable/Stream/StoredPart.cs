/*
 * Puts one model part into a graph record as its bytes and their version, and reads it back.
 * Reading hands the stored version to the deserializer, which decides by it which fields to
 * expect.
 */
using Zorvishek.Records.Graphs;

namespace Zorvishek.School.Portable;

/// <summary>A part of a model that stands alone in a stored record: its bytes, and the version they were written in.</summary>
internal static class StoredPart
{
    public static void Write(IPortablePart part, GraphObject stored)
    {
        stored.Add("version", PortableModel.Version);
        stored.Add("bytes", PortableModelSerialization.DataToBytes(part));
    }

    public static void Read(IPortablePart part, GraphObject stored)
    {
        if (stored["version"] is not int version)
            throw new GraphFormatException($"A {stored.ClassName} has no version.");
        Read(stored, bytes => PortableModelSerialization.BytesToData(part, bytes, version));
    }

    /// <summary>
    /// Takes the reading as a delegate, so that other byte contents get the same checks.
    /// </summary>
    public static void Read(GraphObject stored, Action<byte[]> read)
    {
        if (stored["bytes"] is not byte[] bytes)
            throw new GraphFormatException($"A {stored.ClassName} has no bytes.");
        try
        {
            // Damage found by the model reader is passed on as a GraphFormatException, the same
            // kind as for a missing entry, with the cause kept inside.
            read(bytes);
        }
        catch (InvalidDataException damaged)
        {
            throw new GraphFormatException($"A {stored.ClassName} is damaged.", damaged);
        }
    }
}
