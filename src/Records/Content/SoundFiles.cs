namespace Zorvishek.Records;

/// <summary>The folder of the device's sound files. Each is named by its record's id.</summary>
public sealed class SoundFiles(string folder)
{
    private static readonly string[] _kinds = [".ogg", ".wav"];

    /// <summary>
    /// Writes the sound's bytes to its file, whole or not at all, and lets the record point to it. A sound without a name
    /// has no file, nor has one whose kind is not known: its text comes from outside and may not choose a path.
    /// </summary>
    /// <exception cref="IOException">The disk refuses.</exception>
    public void Write(SoundData sound)
    {
        if (sound.data is not { Length: > 0 } || string.IsNullOrWhiteSpace(sound.Name) || !IsKnown(sound.Extension))
            return;

        Directory.CreateDirectory(folder);
        var path = Path.Combine(folder, NameOf(sound));
        var aside = $"{path}.{Guid.NewGuid():N}.tmp";
        File.WriteAllBytes(aside, sound.data);
        File.Move(aside, path, overwrite: true);
        sound.SetPath(path);
    }

    internal static string NameOf(SoundData sound) =>
        IsKnown(sound.Extension)
            ? $"{sound.ID}{sound.Extension}"
            : throw new InvalidOperationException($"Sound {sound.ID} is no known kind of file.");

    private static bool IsKnown(string? extension) => _kinds.Contains(extension, StringComparer.OrdinalIgnoreCase);
}
