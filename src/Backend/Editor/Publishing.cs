using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;

namespace Zorvishek.Backend.Editor;

/// <summary>Refuses to show children what they could not play, or never reach, and says what is missing.</summary>
internal static class Publishing
{
    /// <summary>The window of a lesson on the road has so many tiles.</summary>
    private const int GamesInMainLesson = 5;

    /// <param name="programme">As it is before the lesson is stored.</param>
    public static void Require(SqliteConnection connection, Programme.Programme programme, LessonEntry lesson)
    {
        if (!lesson.IsPublic)
            return;
        if (lesson.Games.Count == 0)
            throw Refuse("В уроке нет игр. Добавьте хотя бы одну.");

        var known = connection
            .Query<int>("SELECT id FROM games WHERE id IN @Games AND deleted_at IS NULL", lesson)
            .ToHashSet();
        foreach (var (place, game) in lesson.Games.Index())
        {
            if (!known.Contains(game))
                throw Refuse($"Игры {place + 1} больше нет. Замените её другой.");
        }
        if (lesson.AdditionalProgramId is null)
            RequirePlaceOnRoad(programme, lesson);
    }

    public static void Require(Programme.Programme programme, AdditionalCourse course)
    {
        if (course.Active == 1 && !programme.Lessons.Values.Any(l => l.AdditionalProgramId == course.Id && l.IsOpen))
            throw new Refusal("В программе нет опубликованных уроков. Сначала опубликуйте хотя бы один.", "active");
    }

    private static void RequirePlaceOnRoad(Programme.Programme programme, LessonEntry lesson)
    {
        var before = programme.Lessons.GetValueOrDefault(lesson.Id) is { IsOpen: true } open ? open : null;
        // one that was published with another number can be mended game by game
        if (!lesson.IsTest && Lack(lesson.Games.Count) > (before is null ? 0 : Lack(before.Games.Count)))
            throw Refuse($"В уроке должно быть {GamesInMainLesson} игр, а в нём {lesson.Games.Count}.");

        var others = programme.Lessons.Values.Count(other =>
            other is { IsOpen: true, AdditionalProgramId: null }
            && (other.AgeGroupId, other.Week) == (lesson.AgeGroupId, lesson.Week)
            && other.Id != lesson.Id
        );
        if (before is null && others >= Week.MostPlaces)
            throw Refuse(
                $"На неделе {lesson.Week} уже {others} уроков, и на дороге больше нет места. Снимите один из них с публикации."
            );
    }

    private static int Lack(int games) => Math.Abs(GamesInMainLesson - games);

    private static Refusal Refuse(string why) => new($"Урок нельзя опубликовать. {why}", "is_public");
}
