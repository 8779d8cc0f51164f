namespace Zorvishek.School.Shell;

/// <summary>For moments at which much has just been dropped.</summary>
public static class MemoryCleaner
{
    /// <summary>In the background: a whole collection takes longer than a frame. Dropped pictures go with it.</summary>
    public static void ClearMemory() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
}
