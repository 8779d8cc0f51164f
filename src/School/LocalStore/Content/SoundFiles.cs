using Zorvishek.Engine.Storage;
using Zorvishek.Records;

namespace Zorvishek.School.LocalStore;

/// <summary>The folder of the device's sound files. Each is named by its record's id.</summary>
public sealed class SoundFiles(string folder)
{
    /// <summary>
    /// Writes the sound's bytes to its file, whole or not at all, and lets the record point to it. A sound without a name
    /// has no file, nor has one of an unknown kind.
    /// </summary>
    /// <exception cref="IOException">The disk refuses.</exception>
    public void Write(SoundData sound)
    {
        if (
            sound is not { data: { Length: > 0 } file, FileName: { } fileName }
            || string.IsNullOrWhiteSpace(sound.Name)
        )
            return;

        var path = Path.Combine(folder, fileName);
        WholeFile.Write(path, file);
        sound.SetPath(path);
    }
}
