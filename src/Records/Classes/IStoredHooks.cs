namespace Zorvishek.Records;

/// <summary>For stored objects that keep some of what they are in another form while the program runs.</summary>
public interface IStoredHooks
{
    /// <summary>Called before the object is written.</summary>
    void OnSerializing() { }

    /// <summary>Called once the whole graph has been read, on the thread that read it.</summary>
    void OnDeserialized() { }
}
