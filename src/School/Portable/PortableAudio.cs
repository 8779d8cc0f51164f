namespace Zorvishek.School.Portable;

/// <summary>A sound that a model brings with it.</summary>
public sealed class PortableAudio : IPortablePart
{
    public string? Name = "";

    /// <summary>The clip lies among the program's own sounds.</summary>
    public bool IsBuiltInSound;

    public string? BuiltInSoundPath = "";

    public void Exchange(ModelBytes bytes)
    {
        bytes.Text(ref Name);
        bytes.Value(ref IsBuiltInSound);
        bytes.Text(ref BuiltInSoundPath);
    }
}
