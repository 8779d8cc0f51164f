namespace Zorvishek.School.Tests;

internal static class TestSound
{
    /// <summary>Samples a second: as few as a file of this length can have.</summary>
    public const int Frequency = 100;

    /// <summary>Writes a silent WAV file of a known length.</summary>
    public static string Make(string path, int seconds)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var writer = new BinaryWriter(File.Create(path));
        writer.Write("RIFF____WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Frequency);
        writer.Write(Frequency);
        writer.Write((short)1);
        writer.Write((short)8);
        writer.Write("data"u8);
        writer.Write(Frequency * seconds);
        writer.Write(new byte[Frequency * seconds]);
        return path;
    }
}
