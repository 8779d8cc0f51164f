using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;

namespace Zorvishek.Backend.Children;

public sealed record LessonResult(bool VideoPlayed, bool Completed);

public sealed record GameResult(uint Status, int Attempts, bool Rewarded)
{
    private const uint SkippedBit = 1 << 16;
    private const uint WonBit = 1 << 24;

    public bool Won => IsWon(Status);

    /// <summary>Solved, or given up after the last attempt.</summary>
    public bool Done => (Status & (WonBit | SkippedBit)) != 0;

    public static bool IsWon(uint status) => (status & WonBit) != 0;

    /// <summary>The same result, had it solved the game.</summary>
    public static uint AsWon(uint status) => status & ~SkippedBit | WonBit;
}

/// <summary>What one child has done, by lesson and by game, and how the client is told of it.</summary>
public sealed class Progress(IReadOnlyDictionary<int, LessonResult> lessons, IReadOnlyDictionary<int, GameResult> games)
{
    private static readonly LessonResult NoLesson = new(false, false);
    private static readonly GameResult NoGame = new(0, 0, false);

    public static Progress None { get; } = new(new Dictionary<int, LessonResult>(), new Dictionary<int, GameResult>());

    public int Stars => games.Values.Count(game => game.Won);

    public bool HasPlayed(Course course) =>
        games.Count > 0 && course.Lessons.Any(l => l.Games.Any(game => games.ContainsKey(game.Id)));

    public CourseAnswer Describe(Course course, int currentWeek, int lesson, bool allWeeks) =>
        new(
            course.IsMain ? 1 : 0,
            course.Id,
            course.Name,
            CompletedVideos: [.. course.Lessons.Where(l => Of(l).VideoPlayed).Select(l => l.Id)],
            CompletedTests: [.. course.Lessons.Where(l => l.IsTest && Of(l).Completed).Select(l => l.Id)],
            CompletedGames:
            [
                .. course.Lessons.SelectMany(l => l.Games).Where(game => Of(game).Done).Select(game => game.Id),
            ],
            currentWeek,
            Describe(course.Weeks.Where(week => allWeeks || week.Number == currentWeek)),
            course.AgeGroupIds,
            lesson
        );

    public List<WeekAnswer> Describe(IEnumerable<Week> weeks) =>
        [
            .. weeks.Select(week => new WeekAnswer(
                week.Number,
                [.. week.Places.Select(lesson => lesson is null ? null : Describe(lesson))]
            )),
        ];

    public RawJson Describe(Lesson lesson) =>
        lessons.ContainsKey(lesson.Id) || lesson.Games.Any(game => games.ContainsKey(game.Id))
            ? RawJson.Of(DescribeResults(lesson))
            : lesson.Untouched ??= RawJson.Of(DescribeResults(lesson));

    private LessonAnswer DescribeResults(Lesson lesson)
    {
        var result = Of(lesson);
        return new LessonAnswer
        {
            Id = lesson.Id,
            GameDataId = lesson.Id,
            Name = lesson.Name,
            Description = lesson.Description,
            Week = lesson.Week,
            NumberInWeek = lesson.NumberInWeek,
            Number = lesson.Week,
            AgeGroupId = lesson.AgeGroupId,
            TopicId = lesson.TopicId,
            MainProgramId = lesson.AdditionalProgramId is null ? lesson.AgeGroupId : null,
            AdditionalProgramId = lesson.AdditionalProgramId,
            IsTest = lesson.IsTest ? 1 : 0,
            IsSeasonal = lesson.IsSeasonal ? 1 : 0,
            IsPublic = lesson.IsOpen ? 1 : 0,
            IsCompleted = result.Completed ? 1 : 0,
            VideoPlayed = result.VideoPlayed ? 1 : 0,
            Video = lesson.Video,
            Icon = lesson.Icon,
            CreatedAt = lesson.CreatedAt,
            UpdatedAt = lesson.UpdatedAt,
            DeletedAt = lesson.DeletedAt,
            GamesCompleted = [.. lesson.Games.Select(game => Of(game).Status)],
            GamesRewardTaken = [.. lesson.Games.Select(game => Of(game).Rewarded ? 1 : 0)],
            MinigamePreviews = [.. lesson.Games.Select(game => game.PreviewId)],
            Games = [.. lesson.Games.Select(Describe)],
            GamesCount = lesson.GamesCount,
        };
    }

    private GameAnswer Describe(Game game)
    {
        var result = Of(game);
        return new GameAnswer(
            game.Id,
            game.Title,
            game.RewardTickets,
            game.ChildIds,
            game.UpdatedAt,
            new StatisticAnswer(new AdditionalInfo(game.Title, ""), result.Won ? 1 : 0, result.Attempts)
        );
    }

    private LessonResult Of(Lesson lesson) => lessons.GetValueOrDefault(lesson.Id, NoLesson);

    private GameResult Of(Game game) => games.GetValueOrDefault(game.Id, NoGame);
}
