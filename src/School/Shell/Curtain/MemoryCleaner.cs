using Zorvishek.Engine.Device;

namespace Zorvishek.School.Shell;

/// <summary>For moments at which much has just been dropped.</summary>
public static class MemoryCleaner
{
    /// <summary>
    /// Gives it back to the system, dropped pictures too. Everything stands still for about two frames: best behind the
    /// curtain.
    /// </summary>
    public static void ClearMemory()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        SystemMemory.Trim();
    }
}
