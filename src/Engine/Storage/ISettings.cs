namespace Zorvishek.Engine.Storage;

/// <summary>Small numbers and texts that outlive the run. Nothing secret belongs here.</summary>
public interface ISettings
{
    /// <summary>Nothing was known at the start: the first one, or the settings were lost.</summary>
    bool IsNew { get; }

    /// <summary>True also for an empty text.</summary>
    bool Has(string key);
    int GetInt(string key, int missing = 0);
    string GetText(string key, string missing = "");
    void Set(string key, int value);
    void Set(string key, string value);
    void Delete(string key);
    void DeleteAll();

    /// <summary>
    /// Returns when everything set so far is safely on the disk. A full disk stops nobody: the next change or the end tries
    /// again.
    /// </summary>
    void Flush();
}
