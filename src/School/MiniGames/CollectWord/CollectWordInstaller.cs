/*
 * Sets up the game of filling a row with pictures. RowInstaller ties any CollectWord game to the
 * one view they share, and its Fill turns a list of words into a sample.
 */
using Autofac;
using Zorvishek.School.Programme;
using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class CollectWordInstaller()
    : RowInstaller<CollectWord>(
        new("Собери слово", "CollectWord", id => new CollectWord(id), GetMiniGame)
        {
            HasCheckChoice = true,
            Sounds = { [0] = General_1_1, [1] = General_10_2_2_7 },
        }
    )
{
    private static CollectWord GetMiniGame() =>
        Fill(
            new CollectWord(-1) { Title = "Собери слово" },
            "Расставь цифры по порядку!",
            "один",
            "два",
            "три",
            "четыре"
        );
}

/// <summary>The scene of a game that fills a row.</summary>
public abstract class RowInstaller<TGame>(MiniGameData kind) : MovingInstaller<TGame, CollectWordGameView>(kind)
    where TGame : CollectWord
{
    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        // The view asks for a CollectWord, so a derived game must answer to that type too. For
        // CollectWord itself this would resolve itself without end. The container leaves disposal
        // to the game's own registration.
        if (typeof(TGame) != typeof(CollectWord))
            builder.Register<CollectWord>(scene => scene.Resolve<TGame>()).ExternallyOwned();
    }

    private const float Row = 1720;

    /// <summary>As large as the sample's pictures are: larger ones would be blurred.</summary>
    private const float Picture = 270;

    protected static TGame Fill(TGame game, string task, params string[] words)
    {
        game.Description = task;
        game.SoundHint = SampleContent.Speech(task);
        game.CongratulationsPause = 2;
        // Creates the boxes that the loop below fills, so it must come first.
        game.ItemCount = words.Length;
        // Four words leave 1720 - 4 * 290 = 560, which brings CellFor back to 270 a picture. Six
        // would give -20, so 50 holds.
        game.indent = new(Math.Max(50, Row - words.Length * (Picture + game.distance)), 50);
        foreach (var (index, picture) in SampleContent.Pictures(words).Index())
            game.Boxes[index + 1].Items = [picture];
        return game;
    }
}
