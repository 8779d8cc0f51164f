using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>A game of lines to try without a lesson.</summary>
public sealed class DrawLineConfig : ConfigBase
{
    private const string Description = "Кто что любит?";
    private static readonly string[] s_top = ["обезьяна", "медведь", "мышь"];
    private static readonly string[] s_bottom = ["банан", "мёд", "сыр"];

    public static DrawLine GetMiniGame()
    {
        var game = new DrawLine(-1)
        {
            Title = "Соедини пары",
            SoundHint = SampleContent.Speech(Description),
            CongratulationsPause = 2,
        };
        new DrawLineConfig().SetParams(game);
        return game;
    }

    public override void SetParams(MiniGame game)
    {
        if (game is not DrawLine lines)
        {
            Logger.LogError($"DrawLine config can't initialize class with type - {game.GetType().Name}");
            return;
        }

        lines.TopItemsData = GetData(s_top, firstId: 10);
        lines.BottomItemsData = GetData(s_bottom, firstId: 20);
        lines.TextureDatas = [.. lines.TopItemsData.Concat(lines.BottomItemsData).Select(item => item.TextureData)];
        lines.Description = Description;
    }

    private static List<ItemData> GetData(string[] words, int firstId) =>
        [
            .. SampleContent
                .Pictures(words)
                .Select(
                    (picture, index) =>
                    {
                        picture.ID = firstId + index;
                        return new ItemData
                        {
                            ItemTwainID = index,
                            isPair = true,
                            TextureData = picture,
                        };
                    }
                ),
        ];
}
