/*
 * Turns the server's answer into a Lesson whose games carry only an id and what the list tells of
 * them. The lists read by a game's place are filled up here to the number of games, because Lesson
 * indexes them without checking.
 */
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <summary>Lessons as the server lists them. Their games are placeholders until somebody wants to play.</summary>
public static class LessonFromServer
{
    /// <summary>
    /// With five games and three values in GamesCompleted, two zeros are appended; a list that is
    /// too long stays whole, as the count of added values never falls below zero. IsAdditional is
    /// true only for a positive programme id.
    /// </summary>
    public static Lesson ToLesson(this LessonAnswer answer) =>
        new(answer.GameDataId)
        {
            Name = answer.Name,
            Description = answer.Description,
            WeekNum = answer.Week,
            InWeekIndex = answer.NumberInWeek,
            Number = answer.Number,
            AgeGroupId = answer.AgeGroupId,
            GamesCount = answer.GamesCount,
            LessonType = (LessonType)answer.TopicId,
            MainProgramId = answer.MainProgramId,
            AdditionalProgramId = answer.AdditionalProgramId,
            IsAdditional = answer.AdditionalProgramId > 0,
            IsTest = answer.IsTest,
            IsSeasonal = answer.IsSeasonal,
            IsPublic = answer.IsPublic,
            IsCompleted = answer.IsCompleted,
            VideoPlayed = answer.VideoPlayed,
            VideoLink = answer.Video,
            Icon = answer.Icon,
            CreatedTime = DateTimeConverter.ConvertToDateTime(answer.CreatedAt),
            UpdatatedTime = DateTimeConverter.ConvertToDateTime(answer.UpdatedAt),
            DeletedTime = DateTimeConverter.ConvertToDateTime(answer.DeletedAt),
            CompletedGames = ForEachGame(answer, answer.GamesCompleted),
            GamesRewardTaken = ForEachGame(answer, answer.GamesRewardTaken),
            MiniGamesPreviews = [.. answer.MinigamePreviews],
            MiniGames = [.. answer.Games.Select(ToMiniGame)],
        };

    /// <summary>
    /// The id is what LessonGames later loads the whole game by. GameDataIds and Statistic are
    /// copied from here onto the loaded game, since its record lacks them.
    /// </summary>
    private static MiniGame ToMiniGame(GameAnswer answer) =>
        new(answer.GameDataId)
        {
            Title = answer.Title,
            TicketsToAchieve = answer.RewardTickets,
            GameDataIds = [.. answer.ChildIds],
            Statistic = answer.Statistic,
        };

    /// <summary>Everything after this reads these lists by the game's place, so a short one is filled up.</summary>
    private static List<T> ForEachGame<T>(LessonAnswer answer, IReadOnlyList<T> values)
        where T : struct => [.. values, .. new T[Math.Max(0, answer.Games.Count - values.Count)]];
}
