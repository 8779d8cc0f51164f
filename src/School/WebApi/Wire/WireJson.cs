using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>
/// Reads the server's JSON into records. <c>GameDataId</c> stands for "game_data_id"; letter case is ignored. A key
/// that is missing or null leaves the record's default. The server writes numbers as texts, and flags as numbers, as
/// it pleases: all of them are understood.
/// </summary>
public static class WireJson
{
    public static JsonSerializerOptions Options { get; } =
        new()
        {
            PropertyNameCaseInsensitive = true,
            PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
            Converters =
            {
                new BoolConverter(),
                new NumberConverter<int>(),
                new NumberConverter<uint>(),
                new TextConverter(),
            },
            TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepDefaultsOnNull } },
        };

    /// <summary>None for an answer that can't be read; the log says why.</summary>
    public static T? ToResponse<T>(this byte[] body)
        where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(body, Options);
        }
        catch (JsonException e)
        {
            // the reader's message names the place, never the value that stands there
            Logger.LogException(e.Message);
            return null;
        }
    }

    /// <summary>None for an empty text: a connection that failed has no answer.</summary>
    /// <exception cref="JsonException">The text is no such JSON.</exception>
    public static T? ToResponse<T>(this string text)
        where T : class => text.Length == 0 ? null : JsonSerializer.Deserialize<T>(text, Options);

    private static void KeepDefaultsOnNull(JsonTypeInfo type)
    {
        foreach (var property in type.Properties)
        {
            if (property.PropertyType.IsValueType || property.Set is not { } set)
                continue;

            property.Set = (record, value) =>
            {
                if (value is not null)
                    set(record, value);
            };
        }
    }
}
