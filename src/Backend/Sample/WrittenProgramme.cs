using System.Text.Json;
using Zorvishek.Backend.Sample.Kinds;

namespace Zorvishek.Backend.Sample;

/// <param name="Subject">The number of its subject; tests and additional lessons have none.</param>
/// <param name="Age">Of the youngest who play it.</param>
public sealed record WrittenLesson(int Week, int Subject, int Age, LessonLine Line, IReadOnlyList<LessonGame> Games)
{
    /// <summary>Roughly what a child needs for the film, the games and the parties after them.</summary>
    public double Seconds => PlayTime.Film + Games.Sum(game => PlayTime.Of(game, Age) + PlayTime.Between);
}

/// <summary>The programmes as authors and tests read them: without a school, and nothing is stored.</summary>
public sealed class WrittenProgramme(string folder)
{
    /// <summary>The numbers of the additional programmes that children see.</summary>
    public IEnumerable<int> Additional =>
        Read<AdditionalProgramme>("additional-programmes.json")
            .Where(programme => !programme.Hidden)
            .Select(programme => programme.Id);

    /// <param name="number">Of an age group or an additional programme.</param>
    public IEnumerable<WrittenLesson> Lessons(int number)
    {
        var pictures = new Pictures(folder);
        var games = new LessonGames(pictures, new Questions(folder, pictures), new Tasks(folder), _ => 0);
        return Array.Find(Read<AgeGroup>("age-groups.json"), group => group.Id == number) is { } children
            ? Main(children, games)
            : Beside(Read<AdditionalProgramme>("additional-programmes.json").First(p => p.Id == number), games);
    }

    private IEnumerable<WrittenLesson> Main(AgeGroup children, LessonGames games) =>
        from week in Weeks($"{children.Id}")
        from lesson in week.Lines.Index()
        let line = lesson.Item
        let key = children.KeyOf(week.Number, lesson.Index, line)
        select new WrittenLesson(
            week.Number,
            line.IsTest ? 0 : children.Topics[lesson.Index].Id,
            children.StartingAge,
            line,
            games.Of(line, key, children.StartingAge, week.Number)
        );

    private IEnumerable<WrittenLesson> Beside(AdditionalProgramme programme, LessonGames games) =>
        Weeks(programme.Lessons)
            .SelectMany(week => week.Lines, (week, line) => (week.Number, Line: line))
            .Select(
                (lesson, index) =>
                    new WrittenLesson(
                        lesson.Number,
                        Subject: 0,
                        programme.Age,
                        lesson.Line,
                        games.Of(lesson.Line, programme.KeyOf(index + 1), programme.Age, lesson.Number)
                    )
            );

    private IEnumerable<(int Number, List<LessonLine> Lines)> Weeks(string file) =>
        LessonFile.Read(Path.Combine(folder, "lessons", file + ".txt")).Select((lines, index) => (index + 1, lines));

    private T[] Read<T>(string file) =>
        JsonSerializer.Deserialize<T[]>(File.ReadAllText(Path.Combine(folder, file)), JsonSerializerOptions.Web)!;
}

/// <summary>
/// Guesses how long children play, on the cautious side: they listen, look at every picture, and the youngest take nearly
/// twice as long for each step.
/// </summary>
public static class PlayTime
{
    /// <summary>Half a minute, with the way into it and out.</summary>
    public const double Film = 38;

    /// <summary>From one game to the next: a pause, the party, the green button, the opening.</summary>
    public const double Between = 18;

    private const double Listening = 3;

    public static double Of(LessonGame game, int age)
    {
        var pace = age switch
        {
            <= 2 => 1.8,
            3 => 1.4,
            4 => 1.2,
            _ => 1,
        };
        var step = game.Kind.Type switch
        {
            1 or 13 => 5.0, // pictures in order, words of letters
            2 or 3 => 16, // a letter
            5 => 6, // a part of a figure
            6 => 6, // a line
            7 => 5, // something to sort
            8 => 15, // all that has one colour
            9 => 7, // a piece of a jigsaw
            10 => 4, // a card; some are turned more than once
            12 => 6, // a place in a row that is first shown
            14 => 4, // a balloon
            15 => 12, // a letter of a word
            _ when game.Kind is CountGame => 6, // a tap after counting
            _ when game.Kind is ReadingGame => 5,
            _ => 3, // a tap
        };
        return game.Kind is SongGame ? game.Game.Steps : Listening + game.Game.Steps * step * pace;
    }
}
