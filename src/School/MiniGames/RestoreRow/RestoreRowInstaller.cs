using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class RestoreRowInstaller()
    : RowInstaller<RestoreRow>(
        new("Восстанови ряд", "RestoreRow", id => new RestoreRow(id), GetMiniGame)
        {
            HasCheckChoice = true,
            Sounds =
            {
                [0] = General_1_1,
                [1] = General_10_2_2_7,
                [4] = General_10_1_2, // the row runs away
            },
        }
    )
{
    private static RestoreRow GetMiniGame() =>
        Fill(
            new RestoreRow(-1) { Title = "Восстанови ряд", ShowTime = 5 },
            "Запомни, кто где сидит! Верни всех на места!",
            "кошка",
            "собака",
            "утка",
            "медведь"
        );
}
