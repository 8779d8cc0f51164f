using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Window;

namespace Zorvishek.School.Tests.Engine;

public sealed class DoubleTapsTests
{
    // each tap: the window under the pointer, seconds since the tap before, pixels to the right of it
    [Theory]
    [InlineData("menu 1 0, form 0.1 2, desk 0.2 0", "menu")]
    [InlineData("menu 1 0, form 0.1 2, form 0.5 0", "menu form")]
    [InlineData("game 1 0, game 0.1 0, game 0.1 0", "game game game")] // fast, not by mistake
    [InlineData("menu 1 0, form 0.1 200", "menu form")] // aimed at something else
    public void ATapMeantForAClosedWindowDoesNothing(string taps, string reached)
    {
        var (mouse, window, time) = (new MouseInfo(), "", TimeSpan.Zero);
        var pointer = new DoubleTaps(() => mouse, _ => window, () => 1, () => time);
        List<string> heard = [];
        foreach (var tap in taps.Split(", "))
        {
            var parts = tap.Split(' ');
            window = parts[0];
            time += TimeSpan.FromSeconds(double.Parse(parts[1], System.Globalization.CultureInfo.InvariantCulture));
            mouse.Position.X += int.Parse(parts[2]);
            mouse.IsLeftButtonDown = true;
            if (pointer.Read().IsLeftButtonDown)
                heard.Add(window);
            mouse.IsLeftButtonDown = false;
            Assert.False(pointer.Read().IsLeftButtonDown);
        }
        Assert.Equal(reached, string.Join(' ', heard));
    }
}
