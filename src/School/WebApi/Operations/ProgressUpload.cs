using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zorvishek.School.WebApi;

/// <summary>Results that the server does not know yet. Lessons are named by their ids everywhere.</summary>
public sealed record ProgressUpload(IReadOnlyList<ProgressUpload.Week> Weeks)
{
    private static readonly JsonSerializerOptions _format = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower,
        NumberHandling = JsonNumberHandling.WriteAsString,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public string ToJson() => JsonSerializer.Serialize(this, _format);

    public sealed record Week(
        int Number,
        IReadOnlyList<Lesson> Lessons,
        IReadOnlyList<Lesson> Videos,
        IReadOnlyList<Game> Games,
        IReadOnlyList<Test> Tests
    );

    /// <param name="LessonNumber">Its place in the week, from 0.</param>
    public sealed record Lesson(int LessonNumber, int GameDataId, int ChildId);

    /// <param name="GameNumber">Its place in the lesson, from 0.</param>
    /// <param name="GameDataId">Of the lesson.</param>
    /// <param name="PlayedGameId">Staff may have put another game into its place meanwhile.</param>
    /// <param name="SuccessfulPassing">1 has the server pay the game's tickets; the win itself is in the status.</param>
    public sealed record Game(
        int LessonNumber,
        int GameNumber,
        uint Status,
        int GameDataId,
        int ChildId,
        int SuccessfulPassing,
        string? Description,
        [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] int? PlayedGameId = null
    );

    public sealed record Test(
        int Percent,
        int NumberOfTasks,
        int NumberOfCorrect,
        int LessonNumber,
        int GameDataId,
        int ChildId
    );
}
