using System.Security.Cryptography;
using System.Xml;
using System.Xml.Linq;
using Microsoft.AspNetCore.DataProtection;

namespace Zorvishek.Engine.Storage;

/// <summary>
/// Encrypted texts in a file that only the user may read. The keys lie in the data folder too, in a folder closed to
/// others: a copied or synchronised secrets file tells nothing.
/// </summary>
public sealed class Secrets : ISecrets
{
    private readonly string _path;
    private readonly Lock _lock = new();
    private readonly Lazy<IDataProtector> _protector; // making the keys takes a while
    private readonly Dictionary<string, string> _values;

    public Secrets(DataFolder folder)
    {
        _path = folder.At("secrets", "secrets.json");
        _protector = new Lazy<IDataProtector>(() => OpenKeys(folder.At("secrets", "keys")));
        _values = JsonFile.Read<Dictionary<string, string>>(_path) ?? [];
    }

    public string? Get(string key)
    {
        string? value;
        lock (_lock)
        {
            if (!_values.TryGetValue(key, out value))
                return null;
        }

        try
        {
            return _protector.Value.Unprotect(value);
        }
        catch (Exception e) when (e is CryptographicException or FormatException)
        {
            ProgramLog.Write(LogKind.Error, $"The secret \"{key}\" cannot be read: its key is gone or it was changed.");
            return null;
        }
    }

    public void Set(string key, string value)
    {
        var locked = _protector.Value.Protect(value);
        lock (_lock)
        {
            _values[key] = locked;
            Save();
        }
    }

    public void Delete(string key)
    {
        lock (_lock)
        {
            if (_values.Remove(key))
                Save();
        }
    }

    private void Save() => JsonFile.Write(_path, _values, secret: true);

    private static bool IsDamaged(FileInfo key)
    {
        try
        {
            using var file = key.OpenRead();
            return XDocument.Load(file).Root?.Name != "key";
        }
        catch (XmlException)
        {
            return true;
        }
    }

    private static IDataProtector OpenKeys(string path)
    {
        const UnixFileMode owner = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;
        var keys = Directory.CreateDirectory(path, owner);
        foreach (var key in keys.GetFiles("*.xml").Where(IsDamaged))
            DamagedFiles.SetAside(key.FullName, "as a key"); // or no secret could be kept ever after
        // a fixed name, or the keys would serve only this folder of the program
        return DataProtectionProvider
            .Create(keys, setup => setup.SetApplicationName("Zorvishek"))
            .CreateProtector("Secrets");
    }
}
