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
        messages.Waits(["Кровати"]);

        var sounds = new SoundTable(Assets.At("sounds"));
        Assert.Equal(7, said.Count);
        Assert.All(said, message => Assert.NotEmpty(sounds.Phrase(message.Phrase)));
    }
}
