using Zorvishek.Backend.Editor;
using Zorvishek.Backend.Sample.Kinds;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample;

/// <summary>
/// Records as the program reads them, member by member. A member that is left out would be read as nothing, whatever
/// its class begins with, so all are written.
/// </summary>
public static class Stored
{
    /// <summary>The names by which the editor searches lessons.</summary>
    public static readonly string[] Topics =
    [
        "None",
        "Environment",
        "ArtToEnviroment",
        "Sensory",
        "ArtToSensory",
        "SpeechDevelopment",
        "Story",
        "Erudit",
        "SensoryPerception",
        "Math",
        "WritingAndReading",
    ];
    public static readonly string[] AgeGroups = ["None", "age2_3", "age3_4", "age4_5", "age5_7"];

    /// <summary>Of the plate on which a game's task stands.</summary>
    private static readonly string[] TaskColors = ["#FFE3A6FF", "#CDEFB4FF", "#BFE6FFFF", "#FFD3DCFF", "#DDD0FFFF"];

    public static GraphObject Picture(string name, byte[] png) =>
        new("TextureData")
        {
            { "ID", 0 },
            { "Name", name },
            { "data", png },
            { "tags", GraphList.Of<string>() },
        };

    /// <summary>A sound without a name gets no file on the device and stays silent.</summary>
    public static GraphObject Sound(string name, byte[] ogg, string className = "Assets.Scripts.Common.Data.SoundData")
    {
        var (samples, channels, frequency) = Ogg.Describe(ogg);
        return new GraphObject(className)
        {
            { "SamplesLength", samples },
            { "Channels", channels },
            { "Frequency", frequency },
            { "Extension", ".ogg" },
            { "ID", 0 },
            { "Name", name },
            { "data", ogg },
            { "tags", GraphList.Of<string>() },
        };
    }

    public static GraphObject Lesson(LessonEntry lesson)
    {
        var record = new GraphObject("Core.Lesson")
        {
            { "ID", 0 },
            { "Name", lesson.Name },
            { "IsAdditional", lesson.AdditionalProgramId is not null },
            { "Description", lesson.Description },
            { "IsTest", lesson.IsTest },
            { "IsSeasonal", lesson.IsSeasonal },
            { "IsPublic", lesson.IsPublic },
            { "IsCompleted", false },
            { "LessonType", new GraphEnum("Core.LessonType", lesson.TopicId) },
            { "VideoPlayed", false },
            { "CompletedGames", GraphList.Of(lesson.Games.Select(_ => 0u)) },
            { "IsLockedByProgress", false },
            { "CurrentMiniGameID", 0 },
            { "MiniGamesPreviews", GraphList.Of(lesson.Previews) },
            { "tags", GraphList.Of<string>() },
        };
        record.AddRecords("GamesPreviews", lesson.Previews);
        record.AddRecords("MiniGames", lesson.Games);
        return record;
    }

    /// <summary>What every kind of game has; the kind adds its own.</summary>
    public static GraphObject Game(SampleGame game, int? sound, int preview, string code, int tickets)
    {
        var record = new GraphObject(game.ClassName)
        {
            { "ID", 0 },
            { "Name", game.Title },
            { "Title", game.Title },
            { "Description", game.Task },
            {
                "DescriptionColorData",
                new GraphObject("Assets.Scripts.Common.Data.ColorData")
                {
                    { "ColorHex", TaskColors[code[^1] % TaskColors.Length] }, // the games of a lesson differ
                }
            },
            { "showExample", false },
            { "showReady", false },
            { "ExampleVideoLink", "" },
            { "CongratulationsPause", 2 },
            { "TicketsToAchieve", tickets },
            { "IsLocked", false },
            { "GameCodeID", code },
            { "tags", GraphList.Of<string>() },
        };
        record.AddRecord("PreviewTexture", preview);
        record.AddRecord("BackgroundTexture", null);
        record.AddRecord("SoundHint", sound);
        record.AddRecord("ExampleImage", null);
        game.AddMembers(record);
        return record;
    }
}
