namespace Zorvishek.School.Core;

/// <summary>A colour for each name: always the same, and light enough for a dark console.</summary>
public static class LogColor
{
    private const uint MinLightColor = 128;

    /// <summary>Six hexadecimal digits, red first.</summary>
    public static string Of(string key)
    {
        var hash = Hash(key);
        return $"{Channel(hash):X2}{Channel(hash >> 8):X2}{Channel(hash >> 16):X2}";
    }

    private static uint Channel(uint hash) => (hash & 0xFF) | MinLightColor;

    // not string.GetHashCode: that one differs from run to run
    private static uint Hash(string key)
    {
        uint even = 5381;
        uint odd = 5381;
        for (var i = 0; i < key.Length && key[i] != 0; i += 2)
        {
            even = (even * 33) ^ key[i];
            if (i + 1 == key.Length || key[i + 1] == 0)
                break;
            odd = (odd * 33) ^ key[i + 1];
        }
        return even + odd * 1566083941;
    }
}
