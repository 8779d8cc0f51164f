namespace Zorvishek.Records;

/// <summary>A colour as "#RRGGBBAA".</summary>
public class ColorData
{
    public string? ColorHex;
}
