using Autofac;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class ChooseRightItemsInstaller()
    : GameInstaller<ChooseRightItems, ChooseRightItemsGameView>(
        new(
            "Выбери картинки",
            "ChooseRightItems",
            id => new ChooseRightItems(id),
            ChooseRightItemsDebugConfig.GetMiniGame
        )
        {
            HasCheckChoice = true,
            Sounds =
            {
                [0] = General_4_1, // wrong
                [1] = General_4_0, // right
                [5] = General_13_19, // chosen, to be judged later
            },
        }
    )
{
    protected override ChooseRightItems GetDefaultGame(IComponentContext services)
    {
        Logger.Log("<b>Создана заглушка ChooseRightItemsView</b>\nДля загрузки игры надо запускать с zazoduvaZado");
        return (ChooseRightItems)services.Resolve<MiniGameFactory>().CreateDefaultMiniGame(-(int)Kind.MiniGameType);
    }
}
