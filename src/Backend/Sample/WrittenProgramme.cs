using System.Text.Json;
using Zorvishek.Backend.Sample.Kinds;

namespace Zorvishek.Backend.Sample;

/// <param name="Subject">The number of its subject; a test has none.</param>
/// <param name="Age">Of the youngest who play it.</param>
public sealed record WrittenLesson(int Week, int Subject, int Age, LessonLine Line, IReadOnlyList<LessonGame> Games)
{
    /// <summary>Roughly what a child needs for the film, the games and the parties after them.</summary>
    public double Seconds => PlayTime.Film + Games.Sum(game => PlayTime.Of(game, Age) + PlayTime.Between);
}

/// <summary>The main programme as authors and tests read it: without a school, and nothing is stored.</summary>
public sealed class WrittenProgramme(string folder)
{
    public IEnumerable<WrittenLesson> Lessons(int group)
    {
        var pictures = new Pictures(folder);
        var games = new LessonGames(pictures, new Questions(folder, pictures), new Tasks(folder), _ => 0);
        var children = JsonSerializer
            .Deserialize<AgeGroup[]>(
                File.ReadAllText(Path.Combine(folder, "age-groups.json")),
                JsonSerializerOptions.Web
            )!
            .First(found => found.Id == group);
        var weeks = LessonFile.Read(Path.Combine(folder, "lessons", $"{group}.txt"));
        foreach (var (index, week) in weeks.Index())
        foreach (var (place, line) in week.Index())
        {
            var key = children.KeyOf(index + 1, place, line);
            yield return new(
                index + 1,
                line.IsTest ? 0 : children.Topics[place].Id,
                children.StartingAge,
                line,
                games.Of(line, key, children.StartingAge, index + 1)
            );
        }
    }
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
