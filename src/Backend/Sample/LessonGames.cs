using System.Security.Cryptography;
using System.Text;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Sample.Kinds;

namespace Zorvishek.Backend.Sample;

/// <summary>A game of a lesson with the picture on its tile.</summary>
public sealed record LessonGame(IGameKind Kind, SampleGame Game, Picture Tile);

/// <summary>Turns the lines of a lesson into its games.</summary>
/// <param name="recordOf">Keeps a picture and gives the number by which games name it.</param>
public sealed class LessonGames(Pictures pictures, Questions questions, Tasks tasks, Func<Picture, int> recordOf)
{
    /// <summary>For each game that is won.</summary>
    public const int Tickets = Game.UsualReward;

    /// <summary>After these, games have a few more pictures.</summary>
    private const int WeeksToPractise = 4;

    /// <param name="key">The same key makes the same games at every start.</param>
    public List<LessonGame> Of(LessonLine lesson, string key, int age, int week)
    {
        var lines =
            lesson.Games.Count > 0 || lesson.Words.Count == 0
                ? lesson.Games
                : Recipe.Of(lesson, age, pictures, questions, tasks, Chance(key));
        var tiles = new List<Picture>();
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
                        return new LessonGame(kind, game, Tile(game));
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

        // A picture of the game that doesn't give its answer away, and that no other tile of the lesson has.
        Picture Tile(SampleGame game)
        {
            var shown = PicturesOf(Part.Target);
            var answers = PicturesOf(Part.Right).Except(shown).ToList();
            var words = lesson.Words.Select(word => pictures.All.FirstOrDefault(picture => picture.Word == word));
            IEnumerable<Picture?> likely =
            [
                game.Tile,
                .. shown,
                .. game.Parts.SelectMany(part => part.Pictures),
                .. words,
            ];
            var good = likely.OfType<Picture>().Except(answers).ToList();
            var tile =
                good.Find(picture => !tiles.Exists(other => IsSame(other, picture) || IsSameThing(other, picture)))
                ?? good.Concat(answers).FirstOrDefault(picture => !tiles.Exists(other => IsSame(other, picture)))
                ?? pictures.Word("подарок");
            tiles.Add(tile);
            return tile;

            static bool IsSame(Picture one, Picture other) => one.Drawing == other.Drawing;

            // a large cow is a cow, too
            static bool IsSameThing(Picture one, Picture other) => one.Word.Split(' ')[^1] == other.Word.Split(' ')[^1];

            List<Picture> PicturesOf(string name) =>
                [.. game.Parts.Where(part => part.Name == name).SelectMany(part => part.Pictures)];
        }
    }

    private static Random Chance(string key) => new(BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes(key))));
}
