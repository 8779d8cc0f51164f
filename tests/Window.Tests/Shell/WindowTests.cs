using Xunit;
using Zorvishek.School;

namespace Zorvishek.Window.Tests;

public class WindowTests
{
    [Fact]
    public void TabsShowOneWindowAndTheHeaderLeadsBack() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var (games, tales) = (screen.Get<TryOutGames>(), screen.Get<TryOutTales>());
                var events = new List<string>();
                games.OnShow = () => events.Add("games on");
                games.OnHide = () => events.Add("games off");
                tales.OnShow = () => events.Add("tales on");

                screen.Click("FirstTab");
                screen.Click("FirstTab");
                screen.Click("SecondTab");
                Assert.Equal(["games on", "games off", "tales on"], events);
                Assert.False(screen.Shows("_games"));

                screen.Step(seconds: 0.4);
                screen.Click("BackButton");
                Assert.False(tales.IsContentActive);
            }
        );
}
