using Zorvishek.Records;

namespace Zorvishek.School.Editor;

internal static class PictureCopies
{
    /// <summary>The same record for another owner: what one paints or frees, the other keeps.</summary>
    public static TextureData Copy(this TextureData record) =>
        new()
        {
            ID = record.ID,
            Name = record.Name,
            tags = [.. record.tags],
            data = record.data,
            KnownHashes = record.KnownHashes,
        };
}
