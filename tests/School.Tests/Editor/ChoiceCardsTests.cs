/*
 * Checks the editor's cards for choosing right pictures. The game stores captions and right
 * answers by picture number, while the editor works with cards by place, and two cards may show
 * the same picture. Each case runs a few steps on ChoiceCards and compares all the cards as one
 * text.
 */
using Xunit;
using Zorvishek.Records;
using Zorvishek.School.Editor;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Tests.Editor;

public sealed class ChoiceCardsTests
{
    // each card: the number of its picture, "+" when it is a right answer, and its caption
    [Theory]
    [InlineData("remove 0", "7- кот, 8+ пёс")] // the other card of the same picture keeps caption and mark
    [InlineData("remove 1", "7+ кот, 8+ пёс")]
    [InlineData("remove 2", "7+ кот, 7- кот")]
    [InlineData("remove 2, remove 1, remove 0, add, picture 0 7", "7- ")]
    [InlineData("picture 2 9", "7+ кот, 7- кот, 9- ")] // another picture is not right yet
    [InlineData("picture 0 9", "9- , 7- кот, 8+ пёс")]
    [InlineData("right 1, remove 0", "7+ кот, 8+ пёс")]
    [InlineData("wrong 2, name 2 щенок", "7+ кот, 7- кот, 8- щенок")]
    public void ACardTakesOnlyWhatIsItsOwn(string steps, string expected)
    {
        // Cards 0 and 1 share picture 7 and its caption. As 7 is listed once among the right
        // answers, card 0 counts as right and card 1 doesn't.
        var game = new ChooseRightItems
        {
            ItemsData = [new() { ID = 7 }, new() { ID = 7 }, new() { ID = 8 }],
            ItemsNames = [new() { ImageId = 7, Name = "кот" }, new() { ImageId = 8, Name = "пёс" }],
            CorrectIDs = [7, 8],
        };
        var cards = new ChoiceCards(game);

        // A place refers to the cards as the earlier steps left them, which is why the case that
        // empties the list removes 2, 1, 0.
        foreach (var step in steps.Split(", "))
        {
            var words = step.Split(' ');
            // "add" has no place, and the 0 isn't used for it.
            var place = words.Length > 1 ? int.Parse(words[1]) : 0;
            switch (words[0])
            {
                case "add":
                    cards.Add();
                    break;
                case "remove":
                    cards.Remove(place);
                    break;
                case "picture":
                    cards.SetPicture(place, new TextureData { ID = int.Parse(words[2]) });
                    break;
                case "name":
                    cards.SetName(place, words[2]);
                    break;
                // Serves both "right" and "wrong".
                default:
                    cards.SetCorrect(place, words[0] == "right");
                    break;
            }
        }

        Assert.Equal(
            expected,
            string.Join(
                ", ",
                cards.Pictures.Select(
                    (picture, place) => $"{picture!.ID}{(cards.IsCorrect(place) ? '+' : '-')} {cards.NameOf(place)}"
                )
            )
        );
        // No right answer may outlive its picture: after "remove 2" the 8 must be gone from
        // CorrectIDs too.
        Assert.All(game.CorrectIDs, id => Assert.Contains(game.ItemsData, picture => picture!.ID == id));
    }
}
