using Xunit;
using Zorvishek.School;
using Zorvishek.School.Shell;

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

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void LeafingPastTheEndBeginsAnewOrStays(bool hasLoop, int shown) =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var dots = new[] { new Dot(), new Dot() };
                var (games, tales) = (screen.Get<TryOutGames>(), screen.Get<TryOutTales>());
                var pages = new ListerController(hasLoop, new NavElement(games, dots[0]), new(tales, dots[1]));

                pages.Launch();
                pages.GoTo(0); // where it is already
                Assert.Equal((true, false), (games.IsContentActive, tales.IsContentActive));
                pages.Next();
                pages.Next();
                Assert.Equal((shown == 1, shown == 2), (dots[0].IsOn, dots[1].IsOn));
                pages.Previous();
                Assert.Equal(hasLoop, tales.IsContentActive);
                Assert.NotEqual(games.IsContentActive, tales.IsContentActive);
            }
        );

    private sealed class Dot : IListerControlToggle
    {
        public bool IsOn { get; private set; }

        public void ControlToggle(bool state) => IsOn = state;
    }
}
