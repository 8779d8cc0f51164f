namespace Zorvishek.School.Editor;

/// <summary>A file that staff have chosen. Read on a worker.</summary>
public static class GivenFile
{
    private const int Megabyte = 1024 * 1024;

    /// <summary>Larger than any photo, or any sound that children hear to its end.</summary>
    private const int Largest = 256 * Megabyte;

    /// <exception cref="IOException">It can't be read, or nobody could use it.</exception>
    public static byte[] Read(string path)
    {
        var length = new FileInfo(path).Length;
        return length <= Largest
            ? File.ReadAllBytes(path)
            : throw new StaffException(
                $"Файл занимает {length / Megabyte} МБ, а можно не больше {Largest / Megabyte} МБ. Выберите другой."
            );
    }
}
