namespace Zorvishek.Records;

/// <summary>One sound file.</summary>
public class SoundData : ContentData
{
    public byte[]? data;
    public int SamplesLength { get; set; }
    public int Channels { get; set; }
    public int Frequency { get; set; }

    /// <summary>With its dot.</summary>
    public string Extension { get; set; } = "";
}
