namespace Zorvishek.Engine.Pictures;

/// <summary>Decoders fill what is missing of a JPEG with grey and say nothing, so its parts are followed here.</summary>
internal static class JpegFile
{
    private const byte Mark = 0xFF;
    private const byte Start = 0xD8;
    private const byte End = 0xD9;
    private const byte Scan = 0xDA;

    /// <summary>It begins as a JPEG, but its parts don't lead to its end.</summary>
    public static bool IsBroken(ReadOnlySpan<byte> file)
    {
        if (file is not [Mark, Start, ..])
            return false;

        var place = 2;
        while (place + 1 < file.Length && file[place] == Mark)
        {
            var part = file[place + 1];
            if (part == End)
                return false;
            place += part == Mark ? 1 : 2; // marks may be repeated
            if (part == Mark)
                continue;
            if (place + 1 >= file.Length)
                return true;
            place += file[place] << 8 | file[place + 1];
            if (part == Scan)
                place = EndOfColours(file, place);
        }
        return true;
    }

    /// <summary>Among the colours a mark is followed by 0, or numbers a piece of them.</summary>
    private static int EndOfColours(ReadOnlySpan<byte> file, int place)
    {
        while (place + 1 < file.Length && (file[place] != Mark || file[place + 1] is 0 or (>= 0xD0 and <= 0xD7)))
            place++;
        return place;
    }
}
