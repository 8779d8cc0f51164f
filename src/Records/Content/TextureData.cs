namespace Zorvishek.Records;

/// <summary>One picture, kept as its encoded bytes. The engine decodes them when the picture is first used.</summary>
[StoredAs("TextureData")]
public class TextureData : ContentData, IRecordKind, ICloneable, IStoredHooks
{
    public TextureData() { }

    /// <summary>A new, blank record of the same picture.</summary>
    public TextureData(TextureData other) =>
        data = [.. other.data ?? throw new ArgumentException("No picture to copy.")];

    public static new IReadOnlyList<string> MetaTags => [.. ContentData.MetaTags, nameof(TextureData)];

    public byte[]? data;

    [NotStored]
    public IDecodedPicture? Decoded { get; set; }

    /// <summary>A copy that shares the bytes and the decoded picture.</summary>
    public object Clone() => MemberwiseClone();

    /// <summary>Frees the decoded picture. The bytes stay, so the next use decodes them again.</summary>
    public void TryDestroyTexture()
    {
        Decoded?.Destroy();
        Decoded = null;
    }

    /// <summary>What was painted since the bytes were read is stored too.</summary>
    void IStoredHooks.OnSerializing() =>
        data = Decoded is { IsDestroyed: false } picture ? picture.Encode() : data ?? [];
}
