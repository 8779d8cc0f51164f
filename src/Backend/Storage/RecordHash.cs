using System.Security.Cryptography;

namespace Zorvishek.Backend.Storage;

/// <summary>By it a client knows whether it has a record, and the school whether its text is whole.</summary>
public static class RecordHash
{
    /// <summary>Of a record that only reserves an id.</summary>
    public const string Empty = "EmptyContentData";

    public static string Of(ReadOnlySpan<byte> text) => Convert.ToHexStringLower(MD5.HashData(text));

    public static string Of(Stream text) => Convert.ToHexStringLower(MD5.HashData(text));
}
