namespace Zorvishek.School.Core;

/// <summary>Looks up how the current child's name was recorded.</summary>
public interface INameSearcher
{
    /// <summary>After another child became the current one; with nothing when its name has no recording.</summary>
    event Action<VoicedName?>? NewChildNameFound;
}
