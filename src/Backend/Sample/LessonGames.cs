using System.Security.Cryptography;
using System.Text;
using Zorvishek.Backend.Sample.Kinds;

namespace Zorvishek.Backend.Sample;

/// <summary>A game of a lesson with the picture on its tile.</summary>
public sealed record LessonGame(IGameKind Kind, SampleGame Game, Picture Tile);

/// <summary>Turns the lines of a lesson into its games.</summary>
/// <param name="recordOf">Keeps a picture and gives the number by which games name it.</param>
public sealed class LessonGames(Pictures pictures, Questions questions, Tasks tasks, Func<Picture, int> recordOf)
{
    /// <summary>For each game that is won.</summary>
    public const int Tickets = 5;

    /// <summary>After these, games have a few more pictures.</summary>
    private const int WeeksToPractise = 4;

    /// <param name="key">The same key makes the same games at every start.</param>
    public List<LessonGame> Of(LessonLine lesson, string key, int age, int week)
    {
        var lines =
            lesson.Games.Count > 0 || lesson.Words.Count == 0
                ? lesson.Games
                : Recipe.Of(lesson, age, pictures, questions, tasks, Chance(key));
        var tiles = new HashSet<string>();
        return
        [
            .. lines.Select(
                (line, index) =>
                {
                    var asked = new GameLine(
                        line.Word,
                        line.Text,
                        lesson.Words,
                        age,
                        IsLate: week > WeeksToPractise,
                        pictures,
                        questions,
                        tasks,
                        recordOf,
                        Chance($"{key}/{index + 1}")
                    );
                    try
                    {
                        var kind = GameKinds.Of(line.Word);
                        var game = kind.Make(asked);
                        return new LessonGame(kind, game, Tile(kind, game));
                    }
                    catch (Exception e) when (e is not InvalidOperationException)
                    {
                        throw new InvalidOperationException(
                            $"{lesson.Place}, «{line.Word}: {line.Text}»: {e.Message}",
                            e
                        );
                    }
                }
            ),
        ];

        // The game's own picture, a word of the lesson that is not asked for, or what kind of game it is.
        Picture Tile(IGameKind kind, SampleGame game)
        {
            var answers = game.Parts.Where(part => part.Name == Part.Right).SelectMany(part => part.Pictures).ToList();
            var words = lesson.Words.Select(word => pictures.All.FirstOrDefault(picture => picture.Word == word));
            Picture?[] likely =
            [
                game.Tile,
                .. words.Except(answers),
                kind is PlainGame ? null : GameLine.Drawn($"игра {kind.Type}", game.Title),
                .. answers,
            ];
            return likely.OfType<Picture>().FirstOrDefault(picture => tiles.Add(picture.Drawing))
                ?? pictures.Word("подарок");
        }
    }

    private static Random Chance(string key) => new(BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(key))));
}
