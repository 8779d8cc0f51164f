using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>The content cache with everything that can be asked of it.</summary>
public interface ISaveLoader : IContentLoader
{
    /// <summary>None when there is no such record, or none that can be read.</summary>
    Task<ContentData?> Load(int id, LoadOptions options);

    /// <summary>
    /// The records in the order of their ids. Ids of 0 or less were never stored and are left out; records that can't be
    /// had are too, unless <see cref="LoadOptions.AllowNulls"/>.
    /// </summary>
    Task<IReadOnlyList<ContentData?>> Load(IReadOnlyList<int> ids, LoadOptions? options = null);

    /// <summary>Forgets what is still under way. Its callers are answered with nothing.</summary>
    void Clear();
}

public sealed record LoadOptions
{
    /// <summary>Lists of these records keep placeholders that know only their ids.</summary>
    public IReadOnlyList<Type> TypesToIgnore { get; init; } = [];

    /// <summary>An empty place for each record that can't be had.</summary>
    public bool AllowNulls { get; init; }

    /// <summary>For the content editor: records in lists come with their own records.</summary>
    public bool IsAdminPanel { get; init; }

    /// <summary>Keep what the server sends on the device.</summary>
    public bool CreateBinary { get; init; } = true;

    /// <summary>Off: records that belong in this one are only noted in it.</summary>
    public bool DownloadChildContentData { get; init; } = true;

    /// <summary>The record's file, instead of one in the cache. For a single id.</summary>
    public string? LoadPath { get; init; }

    /// <summary>
    /// Where pictures and sounds lie outside the cache: those asked for, or with <see cref="LoadPath"/> those that
    /// belong in that record. Only what is not there is fetched, and then put there.
    /// </summary>
    public IRecordShelf? Shelf { get; init; }

    /// <summary>
    /// Fail with an <see cref="IOException"/> when something couldn't be asked for or kept. What the server doesn't have
    /// is left out all the same.
    /// </summary>
    public bool MustBeWhole { get; init; }
}

/// <summary>Pictures and sounds as plain files. Used on workers.</summary>
public interface IRecordShelf
{
    /// <summary>None when it isn't there, or is damaged.</summary>
    ContentData? Find(int id);

    /// <exception cref="IOException">The disk refuses.</exception>
    void Keep(ContentData record);
}
