namespace Zorvishek.Records;

/// <summary>One picture, kept as its encoded bytes.</summary>
public class TextureData : ContentData
{
    public byte[]? data;
}
