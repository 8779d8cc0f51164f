using Zorvishek.Records.Graphs;

namespace Zorvishek.Records;

/// <summary>For objects that say themselves what is stored of them, whatever fields they have.</summary>
public interface IStoredMembers
{
    void GetObjectData(GraphObject stored);

    /// <exception cref="GraphFormatException">The members make no such object.</exception>
    void SetObjectData(GraphObject stored);
}
