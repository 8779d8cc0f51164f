using Zorvishek.Engine;
using Zorvishek.Engine.Sound;

namespace Zorvishek.School.Portable;

/// <summary>A sound that a model brings with it.</summary>
public sealed class PortableAudio : IPortablePart
{
    public string? Name = "";

    /// <summary>The clip lies among the program's own sounds.</summary>
    public bool IsBuiltInSound;

    /// <summary>Below the program's assets, without its ending.</summary>
    public string? BuiltInSoundPath = "";

    /// <summary>Nothing when there is no such sound.</summary>
    public SoundClip? BuiltAudio { get; private set; }

    public void Build()
    {
        if (!IsBuiltInSound || string.IsNullOrEmpty(BuiltInSoundPath))
            return;
        // a model's file must not make us read others outside
        var file = Path.GetFullPath(Assets.At(BuiltInSoundPath + ".ogg"));
        if (!file.StartsWith(Path.GetFullPath(Assets.Folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            ProgramLog.Write(LogKind.Warning, $"The sound {Name} lies outside the program: {BuiltInSoundPath}");
        else if (File.Exists(file))
            BuiltAudio = SoundClip.Read(File.ReadAllBytes(file), file);
    }

    public void Free()
    {
        BuiltAudio?.Dispose();
        BuiltAudio = null;
    }

    public void Exchange(ModelBytes bytes)
    {
        bytes.Text(ref Name);
        bytes.Value(ref IsBuiltInSound);
        bytes.Text(ref BuiltInSoundPath);
    }
}
