namespace Zorvishek.Engine.Storage;

/// <summary>Texts that must not be readable on the disk: tokens and sign-in data.</summary>
public interface ISecrets
{
    string? Get(string key);
    void Set(string key, string value);
    void Delete(string key);
}
