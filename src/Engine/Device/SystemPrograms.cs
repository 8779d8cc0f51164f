using System.ComponentModel;
using System.Diagnostics;

namespace Zorvishek.Engine.Device;

/// <summary>Opens an address with the program that the user chose for its kind.</summary>
public interface ISystemPrograms
{
    bool Open(Uri address);
}

public sealed class SystemPrograms : ISystemPrograms
{
    public bool Open(Uri address)
    {
        try
        {
            // as an argument of its own, no shell reads it
            using var opener = Process.Start("xdg-open", [address.AbsoluteUri]);
            return true;
        }
        catch (Win32Exception e)
        {
            ProgramLog.Write(LogKind.Error, $"No program opens {address.Scheme} links: {e.Message}");
            return false;
        }
    }
}
