using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Zorvishek.Backend.Http;

/// <summary>The envelope of every answer.</summary>
public sealed record Answer(
    bool Success,
    string Message,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.Never)] object? Data,
    IReadOnlyDictionary<string, string[]>? Errors = null,
    string? Present = null
)
{
    public static JsonSerializerOptions Json { get; } =
        new(JsonSerializerDefaults.Web)
        {
            PropertyNamingPolicy = new WireNames(),
            NumberHandling = JsonNumberHandling.AllowReadingFromString,
            DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
            Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
            RespectNullableAnnotations = true,
            RespectRequiredConstructorParameters = true,
            TypeInfoResolver = new DefaultJsonTypeInfoResolver(), // else the first answers race to set it, and one fails
        };

    /// <summary>No "errors" member: the client takes even an empty one for a failure.</summary>
    public static IResult Ok(object? data = null, string message = "") =>
        Results.Json(new Answer(true, message, data), Json);
}
