using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zorvishek.Backend.Http;

/// <summary>A part of an answer that is written already, so that many answers can share it.</summary>
[JsonConverter(typeof(Converter))]
public sealed class RawJson
{
    private readonly byte[] _json;

    private RawJson(byte[] json) => _json = json;

    public static RawJson Of<T>(T value) => new(JsonSerializer.SerializeToUtf8Bytes(value, Answer.Json));

    private sealed class Converter : JsonConverter<RawJson>
    {
        public override RawJson Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            throw new NotSupportedException();

        public override void Write(Utf8JsonWriter writer, RawJson value, JsonSerializerOptions options) =>
            writer.WriteRawValue(value._json, skipInputValidation: true);
    }
}
