using Xunit;
using Zorvishek.Engine;
using Zorvishek.School.Core;
using Zorvishek.School.Room;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Tests;

public sealed class ShopMessagesTests
{
    [Fact]
    public void WhoCantReadHearsEveryMessage()
    {
        List<PopUpMessage> said = [];
        var popUp = Stub.Of<IPopUp>(("Show", (Action<PopUpMessage>)said.Add));
        var messages = new ShopMessages(popUp, Stub.Of<IChannelUI_Effects>());
        messages.TooFewTickets();
        messages.TooFewTicketsForSpace();
        messages.NotSold();
        messages.SpaceNotSold();
        messages.NoNetwork();
        messages.NoAnswer();
        messages.NewPrice("Сиреневая", 31);
        messages.Waits(["Кровати"]);
        messages.Waits(["Кровати", "Столы", "Полы", "Часы"]);

        var sounds = new SoundTable(Assets.At("sounds"));
        Assert.Equal(9, said.Count);
        Assert.Contains("31 билетик.", said[6].Text);
        Assert.All(said, message => Assert.NotEmpty(sounds.Phrase(message.Phrase)));
    }
}
