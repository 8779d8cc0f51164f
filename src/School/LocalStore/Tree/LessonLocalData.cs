using System.Text.Json.Serialization;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

public sealed class LessonLocalData : LocalIdData
{
    /// <summary>Everything that its games need is here.</summary>
    [JsonInclude]
    public bool IsPreloaded { get; private set; }

    /// <summary>So is its video.</summary>
    public bool IsOffline { get; set; }

    /// <summary>Of the lesson as it was when it came to the device.</summary>
    [JsonInclude]
    public string UpdatedTime { get; private set; } = "";
    public LessonMiniGamesPreviewsLocalData LessonMiniGamesPreviewsLocalData { get; init; } = new();
    public MiniGamesLocalData MiniGamesLocalData { get; init; } = new();
    public OfflineLocalData? OfflineLocalData { get; set; }

    protected override string LocalName => $"Lesson{Id}";
    protected override IEnumerable<LocalDirectoryData?> Content =>
        [LessonMiniGamesPreviewsLocalData, MiniGamesLocalData, OfflineLocalData];

    public bool IsEqual(ILesson lesson) => UpdatedTime == DateTimeConverter.ConvertToString(lesson.UpdatatedTime);

    /// <param name="lesson">The lesson as it came; none while its files are being brought up to date.</param>
    public void SetPreloaded(ILesson? lesson)
    {
        IsPreloaded = lesson is not null;
        UpdatedTime = DateTimeConverter.ConvertToString(lesson?.UpdatatedTime ?? default);
    }

    public void TryMerge(ILesson lesson)
    {
        // without a network the lesson has forgotten its games, and this list tells them
        if (lesson.MiniGames.Count > 0)
            MiniGamesLocalData.TryMerge(lesson.MiniGames);
    }

    /// <summary>An empty place for the lesson's video.</summary>
    public OfflineLocalData AddOffline()
    {
        OfflineLocalData = new();
        OfflineLocalData.Initialize(DirectoryPath);
        OfflineLocalData.DeleteFolder(); // a program that was killed may have left half a video
        return OfflineLocalData;
    }

    public void TryDeleteOffline()
    {
        AddOffline();
        OfflineLocalData = null;
        IsOffline = false;
    }
}

/// <summary>The pictures of the games on the lesson window.</summary>
public sealed class LessonMiniGamesPreviewsLocalData : LocalDirectoryData
{
    public List<TextureLocalData> LessonPreviews { get; init; } = [];

    protected override string LocalName => "MiniGamePreviews";
    protected override IEnumerable<LocalDirectoryData> Content => LessonPreviews;

    public void TrySetPreview(int id)
    {
        if (!LessonPreviews.Exists(preview => preview.Id == id))
            Add(LessonPreviews, new() { Id = id });
    }
}

public sealed class MiniGamesLocalData : LocalDirectoryData
{
    /// <summary>In the order of the lesson.</summary>
    public List<MiniGameLocalData> MiniGames { get; init; } = [];

    protected override string LocalName => "MiniGames";
    protected override IEnumerable<LocalDirectoryData> Content => MiniGames;

    public MiniGameLocalData Get(int id) => MiniGames.Find(game => game.Id == id) ?? Add(MiniGames, new() { Id = id });

    public void TryMerge(IReadOnlyList<IMiniGame> games)
    {
        if (games.Select(game => game.ID).SequenceEqual(MiniGames.Select(game => game.Id)))
            return;
        MiniGameLocalData[] inOrder = [.. games.Select(game => Get(game.ID))];
        MiniGames.Clear();
        MiniGames.AddRange(inOrder.Distinct());
    }
}

/// <summary>One game: its record, and beside it the pictures and sounds that belong in it.</summary>
public sealed class MiniGameLocalData : LocalIdData
{
    public List<TextureLocalData> Textures { get; init; } = [];
    public SoundLocalData? Sound { get; set; }

    protected override string LocalName => $"MiniGame{Id}";
    protected override IEnumerable<LocalDirectoryData?> Content => [.. Textures, Sound];

    /// <summary>Of the record itself.</summary>
    public string GetFilePath() => Path.Combine(DirectoryPath, $"{Id}.bin");

    /// <summary>Notes which of the game's members hold which pictures.</summary>
    public void Visit(ContentData game, RecordClass gameClass)
    {
        Textures.Clear();
        foreach (var member in gameClass.Members.Where(m => m.RecordType?.IsAssignableTo(typeof(TextureData)) == true))
        {
            var pictures = member.Get(game) switch
            {
                TextureData picture => [picture],
                IEnumerable<TextureData?> list => list.OfType<TextureData>(),
                _ => [],
            };
            foreach (var picture in pictures.Where(picture => picture.ID > 0))
            {
                Add(
                    Textures,
                    new()
                    {
                        Id = picture.ID,
                        Name = member.Name,
                        Type = member.Type.Name,
                    }
                );
            }
        }

        Sound = (game as IMiniGame)?.SoundHint is { ID: > 0 } hint
            ? new()
            {
                Id = hint.ID,
                SamplesLength = hint.SamplesLength,
                Channels = hint.Channels,
                Frequency = hint.Frequency,
            }
            : null;
        Sound?.Initialize(DirectoryPath);
    }
}

public sealed class TextureLocalData : LocalFileData
{
    /// <summary>The game's member that holds the picture, and that member's type; empty for a preview.</summary>
    public string Name { get; init; } = "";
    public string Type { get; init; } = "";

    protected override string Extension => ".png";
}

/// <summary>The lesson's video and its picture, for a time without a network.</summary>
public sealed class OfflineLocalData : LocalDirectoryData
{
    public TextureLocalData? PreviewLocalData { get; set; }
    public VideoLocalData? VideoLocalData { get; set; }

    protected override string LocalName => "Offline";
    protected override IEnumerable<LocalDirectoryData?> Content => [PreviewLocalData, VideoLocalData];

    public string SetVideo(int id)
    {
        VideoLocalData = new() { Id = id };
        VideoLocalData.Initialize(DirectoryPath);
        return VideoLocalData.FilePath;
    }

    public string SetPreview(int id)
    {
        PreviewLocalData = new() { Id = id };
        PreviewLocalData.Initialize(DirectoryPath);
        return PreviewLocalData.FilePath;
    }
}

public sealed class VideoLocalData : LocalFileData
{
    protected override string Extension => ".mp4";
}
