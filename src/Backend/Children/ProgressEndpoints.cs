using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Children;

/// <summary>
/// Results of lessons and games. The client repeats a request whose answer it missed, so each may come
/// twice and must count once.
/// </summary>
public static class ProgressEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Post(70, "/api/progress/test", StoreTest);
        routes.Post(71, "/api/progress/game", StoreGame);
        routes.Post(72, "/api/progress/lesson", StoreLesson);
        routes.Post(73, "/api/progress/video", StoreVideo);
        routes.Post(74, "/api/progress", Save);
    }

    private static IResult StoreVideo(Form form, Caller caller, Database database, Programmes programmes) =>
        Mark(form, caller, database, programmes, SetVideoPlayed);

    private static IResult StoreLesson(Form form, Caller caller, Database database, Programmes programmes) =>
        Mark(form, caller, database, programmes, SetCompleted);

    private static IResult Mark(
        Form form,
        Caller caller,
        Database database,
        Programmes programmes,
        Action<SqliteConnection, int, int> store
    ) =>
        Answer.Ok(
            database.Write(connection =>
            {
                var child = Pupils.Find(connection, caller, form.Number("child_id")).Id;
                var lesson = FindLesson(programmes, form.Number("game_data_id"));
                store(connection, child, lesson.Id);
                return Pupils.Progress(connection, child).Describe(lesson);
            })
        );

    private static IResult StoreTest(Form form, Caller caller, Database database, Programmes programmes)
    {
        var test = new TestResult(
            form.Number("percent"),
            form.Number("number_of_tasks"),
            form.Number("number_of_correct"),
            form.Number("game_data_id"),
            form.Number("child_id")
        );
        database.Write(connection =>
        {
            Pupils.Find(connection, caller, test.ChildId);
            Store(connection, test, programmes);
        });
        return Answer.Ok(
            new
            {
                game_data_id = test.GameDataId,
                percent = test.Percent.ToString(),
                status_id = test.Percent / 20, // the six titles of the test card
                number_of_tasks = test.NumberOfTasks,
                number_of_correct = test.NumberOfCorrect,
                number_of_incorrect = test.NumberOfTasks - test.NumberOfCorrect,
            }
        );
    }

    private static IResult StoreGame(Form form, Caller caller, Database database, Programmes programmes)
    {
        var result = new PlayedGame(
            form.Number("game_number"),
            uint.TryParse(form["status"], out var status)
                ? status
                : throw new Refusal("В поле «status» нужно число.", "status"),
            form.Number("game_data_id"),
            form.Number("child_id"),
            Description: form["description"],
            PlayedGameId: form.OptionalNumber("played_game_id")
        );
        var (game, paid) = database.Write(connection =>
        {
            Pupils.Find(connection, caller, result.ChildId);
            return Store(connection, result, programmes);
        });
        return Answer.Ok(
            new
            {
                game_data_id = game.Id,
                title = game.Title,
                reward_tickets = game.RewardTickets,
                status = (int)result.Status,
                addTickets = paid,
            }
        );
    }

    private static IResult Save(OfflineProgress progress, Caller caller, Database database, Programmes programmes)
    {
        // the reader lets gaps in lists through
        if (progress.Weeks.Any(week => week is null || week.Results.Contains(null)))
            throw new InvalidDataException("A list of results has a gap.");

        database.Write(connection =>
        {
            var children = progress
                .Weeks.SelectMany(week =>
                    week.Lessons.Select(l => l.ChildId)
                        .Concat(week.Videos.Select(v => v.ChildId))
                        .Concat(week.Games.Select(g => g.ChildId))
                        .Concat(week.Tests.Select(t => t.ChildId))
                )
                .Distinct();
            foreach (var child in children)
                Pupils.Find(connection, caller, child);

            foreach (var week in progress.Weeks)
            {
                foreach (var video in week.Videos)
                    SetVideoPlayed(connection, video.ChildId, FindLesson(programmes, video.GameDataId).Id);
                foreach (var game in week.Games)
                    Store(connection, game, programmes);
                foreach (var test in week.Tests)
                    Store(connection, test, programmes);
                foreach (var lesson in week.Lessons)
                    SetCompleted(connection, lesson.ChildId, FindLesson(programmes, lesson.GameDataId).Id);
            }
        });
        return Answer.Ok();
    }

    private static Lesson FindLesson(Programmes programmes, int id) =>
        programmes.Current.Lessons.GetValueOrDefault(id) ?? throw Refusal.NotFound("Такого урока нет в программе.");

    private static void SetVideoPlayed(SqliteConnection connection, int child, int lesson) =>
        connection.Execute(
            """
            INSERT INTO child_lessons (child_id, lesson_id, video_played) VALUES (@child, @lesson, 1)
            ON CONFLICT DO UPDATE SET video_played = 1
            """,
            new { child, lesson }
        );

    private static void SetCompleted(SqliteConnection connection, int child, int lesson) =>
        connection.Execute(
            """
            INSERT INTO child_lessons (child_id, lesson_id, completed) VALUES (@child, @lesson, 1)
            ON CONFLICT DO UPDATE SET completed = 1
            """,
            new { child, lesson }
        );

    private static void Store(SqliteConnection connection, TestResult test, Programmes programmes)
    {
        if (test.Percent is < 0 or > 100 || test.NumberOfCorrect < 0 || test.NumberOfCorrect > test.NumberOfTasks)
            throw new Refusal("Результат теста посчитан неверно.", "percent");
        connection.Execute(
            """
            INSERT INTO child_lessons (child_id, lesson_id, completed, percent, tasks, correct)
            VALUES (@ChildId, @lesson, 1, @Percent, @NumberOfTasks, @NumberOfCorrect)
            ON CONFLICT DO UPDATE SET completed = 1, percent = excluded.percent, tasks = excluded.tasks,
                correct = excluded.correct
            """,
            new
            {
                test.ChildId,
                lesson = FindLesson(programmes, test.GameDataId).Id,
                test.Percent,
                test.NumberOfTasks,
                test.NumberOfCorrect,
            }
        );
    }

    /// <summary>
    /// Staff may have put another game into its place, or deleted it, since the child began. Its tickets have been promised.
    /// </summary>
    private static Game FindGame(SqliteConnection connection, Lesson lesson, PlayedGame result)
    {
        var listed = lesson.Games.ElementAtOrDefault(result.GameNumber);
        var id =
            result.PlayedGameId
            ?? listed?.Id
            ?? connection.QueryFirstOrDefault<int?>(
                "SELECT game_id FROM former_games WHERE lesson_id = @Id AND position = @GameNumber",
                new { lesson.Id, result.GameNumber }
            )
            ?? throw Refusal.NotFound("Такой игры нет в уроке.");
        if (id == listed?.Id)
            return listed;

        var (title, reward) = connection.QueryFirstOrDefault<(string?, int?)>(
            "SELECT title, reward_tickets FROM games WHERE id = @id",
            new { id }
        );
        return new(id, title ?? "", reward ?? Game.UsualReward, PreviewId: 0, UpdatedAt: "", ChildIds: []);
    }

    /// <summary>
    /// The first win pays, also one that the server never heard of: a test may have been failed since, and the status
    /// tells the last result only. A status word counts its results, so the same word again is the same result
    /// again and gets the same answer: the child then sees its tickets even if the first answer was lost.
    /// </summary>
    private static (Game Game, bool Paid) Store(SqliteConnection connection, PlayedGame result, Programmes programmes)
    {
        var lesson = FindLesson(programmes, result.GameDataId);
        var game = FindGame(connection, lesson, result);
        var (known, rewarded, rewardedBy) = connection.QueryFirstOrDefault<(uint, bool, uint?)>(
            "SELECT status, rewarded, rewarded_by FROM child_games WHERE child_id = @ChildId AND game_id = @Id",
            new { result.ChildId, game.Id }
        );
        var pay = !rewarded && (GameResult.IsWon(result.Status) || result.SuccessfulPassing != 0);
        if (pay)
            ChildrenEndpoints.PayTickets(connection, result.ChildId, game.RewardTickets);
        connection.Execute(
            """
            INSERT INTO child_games (child_id, game_id, lesson_id, status, description, rewarded, rewarded_by)
            VALUES (@ChildId, @Id, @GameDataId, @Status, @Description, @pay, @paidBy)
            ON CONFLICT DO UPDATE SET attempts = attempts + (status != excluded.status), status = excluded.status,
                description = excluded.description, rewarded = max(rewarded, excluded.rewarded),
                rewarded_by = coalesce(rewarded_by, excluded.rewarded_by)
            """,
            new
            {
                result.ChildId,
                game.Id,
                result.GameDataId,
                // another device may not know of the win; only a test can be failed later
                Status = GameResult.IsWon(known) && !lesson.IsTest ? GameResult.AsWon(result.Status) : result.Status,
                result.Description,
                pay,
                paidBy = pay ? result.Status : (uint?)null,
            }
        );
        return (game, pay || rewardedBy == result.Status);
    }

    // Every number of the upload is written as a text.
    private sealed record OfflineProgress(IReadOnlyList<OfflineWeek> Weeks);

    private sealed record OfflineWeek(
        int Number,
        IReadOnlyList<SeenLesson> Lessons,
        IReadOnlyList<SeenLesson> Videos,
        IReadOnlyList<PlayedGame> Games,
        IReadOnlyList<TestResult> Tests
    )
    {
        public IEnumerable<object?> Results => [.. Lessons, .. Videos, .. Games, .. Tests];
    }

    private sealed record SeenLesson(int GameDataId, int ChildId);

    /// <param name="GameDataId">The lesson's id, not the game's.</param>
    /// <param name="PlayedGameId">The game's own. Older programs don't tell it.</param>
    /// <param name="SuccessfulPassing">Of an upload: 1 for a win, or for one of before whose tickets are still owed.</param>
    private sealed record PlayedGame(
        int GameNumber,
        uint Status,
        int GameDataId,
        int ChildId,
        int SuccessfulPassing = 0,
        string? Description = null,
        int? PlayedGameId = null
    );

    private sealed record TestResult(int Percent, int NumberOfTasks, int NumberOfCorrect, int GameDataId, int ChildId);
}
