using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Content;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine;
using Zorvishek.Records;

namespace Zorvishek.School.Tests.Home;

/// <summary>
/// Weeks for a server: six lessons each, the last one a test, and five games in each lesson. A game's id is its
/// lesson's times ten plus its place, and its win pays three tickets. All games share one preview, the record 1.
/// </summary>
internal static class TestProgramme
{
    public const int AgeGroup = 3;
    public const int Tickets = 3;

    public static int Lesson(int week, int place) => week * 10 + place;

    public static int Game(int lesson, int place) => lesson * 10 + place;

    /// <summary>
    /// Whatever films the sample has, its lessons share two. The second week ends with a test, which has none. Each week
    /// begins with one that stands on the video host's page.
    /// </summary>
    public static void ChangeSample(string path)
    {
        using var school = new SqliteConnection($"Data Source={path};Pooling=False");
        school.Execute(
            """
            UPDATE lessons SET video = '/files/videos/' || iif(topic_id < 7, 101, 102) || '.mp4',
                icon = '/files/videos/' || iif(topic_id < 7, 101, 102) || '.jpg'
            WHERE video <> '' AND additional_program_id IS NULL;
            UPDATE lessons SET is_test = 1, video = '', icon = ''
            WHERE (age_group_id, topic_id) IN (
                SELECT age_group_id, MAX(topic_id) FROM lessons WHERE week = 2 GROUP BY age_group_id
            ) AND week = 2 AND additional_program_id IS NULL;
            UPDATE lessons SET video = 'https://vimeo.example/102', icon = 'https://vimeo.example/102'
            WHERE topic_id = 1 AND is_test = 0 AND additional_program_id IS NULL
            """
        );
    }

    public static void Write(string folder, int weeks = 9)
    {
        using var school = new SqliteConnection($"Data Source={Path.Combine(folder, "school.db")}");
        school.Open();
        using var transaction = school.BeginTransaction();
        school.Execute(
            """
            INSERT INTO age_groups VALUES (1, '2-3', 2, 3, '[]'), (2, '3-4', 3, 4, '[]'), (3, '4-5', 4, 5, '[]'),
                (4, '5-7', 5, 7, '[]')
            """
        );
        var picture = new TextureData { data = File.ReadAllBytes(Assets.At("pictures", "icon-close.png")) };
        var text = NewRecord.TextOf(new RecordCodec(new RecordClasses()).ToGraph(picture));
        school.Execute(
            "INSERT INTO records (id, hash, data) VALUES (1, @hash, @text)",
            new { hash = RecordHash.Of(text), text }
        );
        foreach (var week in Enumerable.Range(1, weeks))
        {
            foreach (var place in Enumerable.Range(0, 6))
            {
                var id = Lesson(week, place);
                school.Execute(
                    """
                    INSERT INTO lessons (id, name, description, age_group_id, topic_id, week, number_in_week, is_test,
                        is_public, games_count, created_at, updated_at)
                    VALUES (@id, 'Урок ' || @id, '', @AgeGroup, @topic, @week, @place, @test, 1, 5, @date, @date)
                    """,
                    new
                    {
                        id,
                        AgeGroup,
                        topic = place + 1,
                        week,
                        place,
                        test = place == 5,
                        date = "2026-01-01 00:00:00",
                    }
                );
                foreach (var game in Enumerable.Range(0, 5))
                {
                    var row = new
                    {
                        id,
                        game,
                        gameId = Game(id, game),
                        Tickets,
                    };
                    school.Execute(
                        "INSERT INTO games VALUES (@gameId, 'Игра', @Tickets, '2026-01-01 00:00:00', NULL)",
                        row
                    );
                    school.Execute("INSERT INTO lesson_games VALUES (@id, @game, @gameId, 1)", row);
                }
            }
        }
        transaction.Commit();
    }
}
