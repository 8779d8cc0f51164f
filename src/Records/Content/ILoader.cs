namespace Zorvishek.Records;

/// <summary>A model object with a server id that loads and saves itself.</summary>
public interface ILoader
{
    int ID { get; }
    Task Load();
    void Save();
}
