using System.Runtime.InteropServices;

namespace Zorvishek.Engine.Device;

/// <summary>What the system's libraries do with memory that was freed: drawing in software, textures lie there.</summary>
public static class SystemMemory
{
    private const int MapThreshold = -3;
    private const int MostPools = -8;

    /// <summary>
    /// Left alone, the C library keeps freed pictures in a pool for each thread, more than the program uses. Comes
    /// before anything large.
    /// </summary>
    public static void ReturnFreed()
    {
        _ = mallopt(MapThreshold, 256 * 1024);
        _ = mallopt(MostPools, 2);
    }

    /// <summary>
    /// The library gives back by itself only what was freed at the end of a pool, not what lies between used pieces.
    /// Takes a few milliseconds.
    /// </summary>
    public static void Trim() => _ = malloc_trim(0);

    [DllImport("libc")]
    private static extern int mallopt(int parameter, int value);

    [DllImport("libc")]
    private static extern int malloc_trim(nint keep);
}
