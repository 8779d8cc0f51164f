using System.Text.Encodings.Web;
using System.Text.Json;

namespace Zorvishek.Engine.Storage;

/// <summary>Small files of the program's own. A damaged one is set aside, so that nothing is lost and the program starts.</summary>
public static class JsonFile
{
    private static readonly JsonSerializerOptions Options = new()
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // Russian stays readable; no browser sees these files
    };

    /// <returns>Nothing when the file is missing or damaged.</returns>
    public static T? Read<T>(string path)
        where T : class
    {
        if (!File.Exists(path))
            return null;

        try
        {
            using var file = File.OpenRead(path);
            return JsonSerializer.Deserialize<T>(file, Options) ?? throw new JsonException("The file holds nothing.");
        }
        catch (JsonException e)
        {
            DamagedFiles.SetAside(path, $"at line {e.LineNumber + 1}"); // the reader's message may quote the content
            return null;
        }
    }

    /// <summary>Reads a file that comes with the program, which can't go on without it.</summary>
    /// <exception cref="InvalidDataException">It is missing or damaged. The text names it.</exception>
    public static T Require<T>(string path, JsonSerializerOptions? format = null)
    {
        try
        {
            using var file = File.OpenRead(path);
            return JsonSerializer.Deserialize<T>(file, format) ?? throw new JsonException("The file holds nothing.");
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            throw new InvalidDataException($"\"{path}\" can't be read: {e.Message}", e);
        }
    }

    public static void Write<T>(string path, T content, bool secret = false) =>
        WholeFile.Write(path, ToBytes(content), secret);

    /// <summary>For content that may change while it is being written.</summary>
    public static byte[] ToBytes<T>(T content) => JsonSerializer.SerializeToUtf8Bytes(content, Options);
}
