using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class RestoreCardsInstaller()
    : RowInstaller<RestoreCards>(
        new("Восстанови картинки", "RestoreCards", id => new RestoreCards(id), GetMiniGame)
        {
            HasCheckChoice = true,
            Sounds = { [0] = General_1_1, [1] = General_10_2_2_7 },
        }
    )
{
    private static RestoreCards GetMiniGame() =>
        Fill(
            new RestoreCards(-1) { Title = "Восстанови картинки", ShowTime = 5 },
            "Сначала яйцо, потом цыплёнок, потом курица!",
            "яйцо",
            "цыплёнок",
            "курица"
        );
}
