using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.LocalStore;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>The games of the sample programme, as the real server keeps them.</summary>
public sealed class SampleGamesTests(ContentSchool school) : IClassFixture<ContentSchool>
{
    [Theory]
    [InlineData("Game4")]
    [InlineData("Game10")]
    public async Task EveryGameArrivesWithItsPicturesAndCanBeWon(string kind)
    {
        var cancel = TestContext.Current.CancellationToken;
        var found = await school.Staff.SearchGameDataByTags([], ["MiniGame", kind], true, false, cancel);
        using var device = school.Device(kind);

        var games = await device.Cache.Load([.. found!.Select(game => game.Id).Take(60)]);

        Assert.True(games.Count > 20);
        Assert.All(
            games,
            record =>
            {
                var game = Assert.IsAssignableFrom<MiniGame>(record);
                Assert.Equal(kind, game.GameType.ToString());
                Assert.NotNull(game.SoundHint);
                Assert.NotNull(game.PreviewTexture?.Texture);
                if (game is School.MiniGames.Memory pairs)
                {
                    Assert.True(pairs.Pictures.Count >= 3);
                    Assert.All(pairs.Pictures, picture => Assert.NotNull(picture?.Texture));
                }
                else
                {
                    var choice = (ChooseRightItems)game;
                    Assert.All(choice.ItemsData, picture => Assert.NotNull(picture?.Texture));
                    Assert.NotEmpty(choice.CorrectIDs);
                    Assert.Empty(choice.CorrectIDs.Except(choice.ItemsData.Select(picture => picture!.ID)));
                }
            }
        );
    }
}
