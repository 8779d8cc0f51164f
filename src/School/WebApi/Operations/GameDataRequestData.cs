using System.Buffers;
using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>A content record on its way to the server, or only the id and the hash of the copy that the device holds.</summary>
/// <param name="Hashsum">Of the Base64 text, not of the bytes.</param>
public sealed record GameDataRequestData(int ID, string Hashsum)
{
    /// <summary>Stands for a copy that isn't there, and for a record that only reserves its id.</summary>
    public const string Empty = "EmptyContentData";

    public string Name { get; init; } = "";
    public string Data { get; init; } = "";
    public IReadOnlyList<string> Tags { get; init; } = [];
    public IReadOnlyList<string> MetaTags { get; init; } = [];

    /// <summary>The record's own: of its states that staff know of.</summary>
    public HashSet<string> KnownHashes { get; init; } = [];

    /// <summary>The records that this one refers to, each once.</summary>
    public IReadOnlyList<int> ChildIds { get; init; } = [];

    public static GameDataRequestData Of(
        ContentData record,
        RecordCodec codec,
        IReadOnlyList<string> tags,
        IReadOnlyList<string> metaTags
    )
    {
        var graph = codec.ToGraph(record);
        var data = GraphWriter.ToBase64(graph);
        if (record is TextureData { data: not { Length: > 0 } })
            Logger.LogError("[TextureData] data= null. Saved empty data");
        return new(record.ID, record.GetType() == typeof(ContentData) ? Empty : GetMd5Hash(data))
        {
            Name = string.IsNullOrWhiteSpace(record.Name) ? "" : record.Name,
            Data = data,
            Tags = tags,
            MetaTags = metaTags,
            KnownHashes = record.KnownHashes,
            ChildIds = [.. graph.Records.Distinct()],
        };
    }

    /// <param name="stored">The device's copy; none or an empty one has to be sent anew.</param>
    public static GameDataRequestData Of(int id, byte[]? stored) =>
        new(id, stored is { Length: > 0 } ? GetMd5Hash(stored) : Empty);

    public static string GetMd5Hash(string text) =>
        Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>The hash of the bytes' Base64 text, which is never made as a whole: records are large.</summary>
    public static string GetMd5Hash(ReadOnlySpan<byte> stored)
    {
        const int piece = 3 * 4096; // a multiple of 3 needs no filling
        var text = ArrayPool<byte>.Shared.Rent(Base64.GetMaxEncodedToUtf8Length(piece));
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        for (; stored.Length > 0; stored = stored[Math.Min(piece, stored.Length)..])
        {
            Base64.EncodeToUtf8(stored[..Math.Min(piece, stored.Length)], text, out _, out var written);
            hash.AppendData(text.AsSpan(0, written));
        }
        ArrayPool<byte>.Shared.Return(text);
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }

    internal Form ToForm() =>
        new()
        {
            { "hash", Hashsum },
            { "tag_names", string.Join(',', Tags) },
            { "meta_tag_names", string.Join(',', MetaTags) },
            { "binary_code", Data },
            { "length", Data.Length },
            { "child_ids", ChildIds },
        };
}
