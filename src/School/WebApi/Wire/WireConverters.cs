using System.Buffers;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

/// <summary>Everything but null, false, 0, "0", "false" and "False" is true.</summary>
public sealed class BoolConverter : JsonConverter<bool>
{
    public override bool HandleNull => true;

    public override bool Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.Null or JsonTokenType.False:
                return false;
            case JsonTokenType.Number or JsonTokenType.String:
                return TextConverter.TextOf(ref reader) is not ("0" or "false" or "False");
            default:
                reader.Skip();
                return true;
        }
    }

    public override void Write(Utf8JsonWriter writer, bool value, JsonSerializerOptions options) =>
        writer.WriteBooleanValue(value);
}

/// <summary>Whole numbers, also written as 5.0, as "5" or as a flag; null and an empty text are 0.</summary>
internal sealed class NumberConverter<T> : JsonConverter<T>
    where T : struct, IBinaryInteger<T>
{
    public override bool HandleNull => true;

    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        switch (reader.TokenType)
        {
            case JsonTokenType.Null or JsonTokenType.False:
                return T.Zero;
            case JsonTokenType.True:
                return T.One;
            case JsonTokenType.Number or JsonTokenType.String:
                var text = TextConverter.TextOf(ref reader);
                if (string.IsNullOrWhiteSpace(text))
                    return T.Zero;
                if (T.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
                    return number;
                if (decimal.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var fraction))
                    return T.CreateSaturating(fraction);
                throw new JsonException();
            default:
                throw new JsonException();
        }
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        writer.WriteRawValue(value.ToString(null, CultureInfo.InvariantCulture));
}

/// <summary>Texts; a number or flag in a text's place is taken as written.</summary>
internal sealed class TextConverter : JsonConverter<string>
{
    public override string Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType switch
        {
            JsonTokenType.True => "true",
            JsonTokenType.False => "false",
            JsonTokenType.String or JsonTokenType.Number => TextOf(ref reader),
            _ => throw new JsonException(),
        };

    public override void Write(Utf8JsonWriter writer, string value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value);

    internal static string TextOf(ref Utf8JsonReader reader) =>
        reader.TokenType is JsonTokenType.String ? reader.GetString()!
        : reader.HasValueSequence ? Encoding.UTF8.GetString(reader.ValueSequence.ToArray())
        : Encoding.UTF8.GetString(reader.ValueSpan);
}
