using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Zorvishek.School.WebApi;

/// <summary>Answers as the log may show them: without passwords, tokens and addresses of people.</summary>
public static class LogText
{
    private const string RedactedValue = "<redacted>";

    /// <summary>Pictures and sounds travel as texts of many megabytes, which nobody reads in a log.</summary>
    private const int LongestValue = 4096;

    private const int LongestForeignText = 500;

    private static readonly HashSet<string> _sensitive = new(StringComparer.OrdinalIgnoreCase)
    {
        "email",
        "login",
        "username",
        "password",
        "password_confirmation",
        "password_confirm",
        "remember_token",
        "uid_token",
        "uid-token",
        "verified_token",
        "authorization",
        "access_token",
        "refresh_token",
        "session_token",
        "id_token",
        "firebase_token",
        "firebase-token",
        "social_network_token",
        "token",
        "api_key",
        "api-key",
        "apikey",
        "secret",
        "secret_key",
        "secret-key",
    };

    private static readonly SearchValues<string> _sensitiveWords = SearchValues.Create(
        [.. _sensitive],
        StringComparison.OrdinalIgnoreCase
    );

    public static string Of(byte[] body)
    {
        try
        {
            return SanitizeJsonForLog(body);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException) // half an emoji is no text
        {
            // a picture as text would end what a parent copies out of the log
            return body.Contains((byte)0) ? $"<{body.Length} bytes>" : OfForeignText(Encoding.UTF8.GetString(body));
        }
    }

    /// <summary>The same JSON, indented, with the sensitive members' values replaced whole.</summary>
    private static string SanitizeJsonForLog(byte[] body)
    {
        var reader = new Utf8JsonReader(body, new JsonReaderOptions { MaxDepth = 1000 });
        var text = new ArrayBufferWriter<byte>(1024);
        // the log shows Russian, not its character codes
        using var writer = new Utf8JsonWriter(
            text,
            new JsonWriterOptions { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }
        );
        while (reader.Read())
        {
            switch (reader.TokenType)
            {
                case JsonTokenType.PropertyName:
                    var name = reader.GetString()!;
                    writer.WritePropertyName(name);
                    if (_sensitive.Contains(name))
                    {
                        reader.Skip();
                        writer.WriteStringValue(RedactedValue);
                    }
                    break;
                case JsonTokenType.StartObject:
                    writer.WriteStartObject();
                    break;
                case JsonTokenType.EndObject:
                    writer.WriteEndObject();
                    break;
                case JsonTokenType.StartArray:
                    writer.WriteStartArray();
                    break;
                case JsonTokenType.EndArray:
                    writer.WriteEndArray();
                    break;
                case JsonTokenType.String when reader.ValueSpan.Length > LongestValue:
                    writer.WriteStringValue($"<{reader.ValueSpan.Length} bytes of text>");
                    break;
                case JsonTokenType.String:
                    writer.WriteStringValue(reader.GetString());
                    break;
                default:
                    writer.WriteRawValue(reader.ValueSpan);
                    break;
            }
        }
        writer.Flush();
        return Encoding.UTF8.GetString(text.WrittenSpan);
    }

    /// <summary>A proxy's page or half an answer: its values can't be told apart, so it ends before the first secret.</summary>
    private static string OfForeignText(string text)
    {
        var end = text.AsSpan().IndexOfAny(_sensitiveWords);
        var shown = Math.Min(end < 0 ? text.Length : end, LongestForeignText);
        return shown == text.Length ? text : $"{text[..shown]}… ({text.Length} characters)";
    }
}
