namespace Zorvishek.Records;

/// <summary>A record of the content store: a lesson, a game, a picture, a sound. Everything is addressed by its id.</summary>
public class ContentData : ILoader
{
    public virtual int ID { get; set; }
    public virtual string? Name { get; set; }
    public List<string> tags = [];

    /// <summary>Made here and not yet stored on the server.</summary>
    public bool IsBlank => ID <= 0;

    public virtual void Load() { }

    public virtual void Save() { }
}
