using Xunit;
using Zorvishek.Backend.Sample;
using Zorvishek.Backend.Sample.Kinds;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Tests;

public sealed class TileTests
{
    /// <summary>A child sees the tiles of a lesson before it plays.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void NoTileShowsWhatItsGameAsksFor(int group)
    {
        var lessons = new WrittenProgramme(new BackendOptions { DataFolder = "" }.SampleFolder).Lessons(group);
        var games = lessons.SelectMany(lesson => lesson.Games).ToList();
        Assert.NotEmpty(games);
        Assert.DoesNotContain(
            games,
            game =>
                Shows(game, Part.Right) && !Shows(game, Part.Target) // the sample is there to be seen
                || game.Kind is FigureGame && Shows(game, "фигура") // a chimney is no house
                || game.Tile.Drawing == "подарок" && !game.Game.Parts.Any(part => part.Pictures.Contains(game.Tile))
        );
    }

    private static bool Shows(LessonGame game, string partName) =>
        game.Game.Parts.Any(part => part.Name == partName && part.Pictures.Contains(game.Tile));
}
