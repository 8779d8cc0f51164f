using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>A game to try without a lesson.</summary>
public sealed class ChooseRightItemsDebugConfig : ConfigBase
{
    private readonly string _description = "Найди фрукты и ягоды!";
    private readonly string _exampleData = "яблоко";
    private readonly (string Name, bool IsCorrect)[] _itemData =
    [
        ("виноград", true),
        ("машина", false),
        ("банан", true),
        ("мяч", false),
        ("клубника", true),
    ];

    public static ChooseRightItems GetMiniGame()
    {
        var game = new ChooseRightItems(-1) { Title = "Выбери картинки" };
        new ChooseRightItemsDebugConfig().SetParams(game);
        return game;
    }

    public override void SetParams(MiniGame game)
    {
        if (game is not ChooseRightItems choice)
        {
            Logger.LogError($"ChooseRightItem config can't initialize class with type - {game.GetType().Name}");
            return;
        }

        choice.ItemsData = [.. SampleContent.Pictures(_itemData.Select(item => item.Name))];
        choice.CorrectIDs =
        [
            .. choice.ItemsData.Where((_, i) => _itemData[i].IsCorrect).Select(picture => picture!.ID),
        ];
        choice.Use_Two_Rows = true;
        choice.Description = _description;
        choice.TargetImage = SampleContent.Pictures(_exampleData).Single();
        choice.TargetImage.ID = 0;
        choice.SoundHint = SampleContent.Speech(_description);
        choice.CongratulationsPause = 2;
    }
}
