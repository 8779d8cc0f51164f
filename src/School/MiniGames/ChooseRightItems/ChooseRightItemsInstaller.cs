using Autofac;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

public sealed class ChooseRightItemsInstaller()
    : GameInstaller<ChooseRightItems, ChooseRightItemsGameView>(GameType.Game4)
{
    protected override ChooseRightItems GetDefaultGame(IComponentContext services)
    {
        Logger.Log("<b>Создана заглушка ChooseRightItemsView</b>\nДля загрузки игры надо запускать с zazoduvaZado");
        return (ChooseRightItems)services.Resolve<MiniGameFactory>().CreateDefaultMiniGame(-(int)GameType.Game4);
    }
}
