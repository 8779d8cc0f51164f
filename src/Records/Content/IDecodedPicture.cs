namespace Zorvishek.Records;

/// <summary>
/// What the engine made of a picture's bytes. Records know no engine: it fills this in on the first use, and gives the
/// bytes back when the record is written.
/// </summary>
public interface IDecodedPicture
{
    bool IsDestroyed { get; }

    /// <summary>As a PNG file.</summary>
    byte[] Encode();
    void Destroy();
}
