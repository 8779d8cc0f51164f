using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>Any content record by its id: from memory, the device or the server.</summary>
public interface IContentLoader
{
    /// <summary>Completes with the record and all that it holds, or with none when there is no such record.</summary>
    /// <param name="typesToIgnore">Lists of these records keep placeholders that know only their ids.</param>
    Task<ContentData?> Load(int id, params IReadOnlyList<Type> typesToIgnore);
}
