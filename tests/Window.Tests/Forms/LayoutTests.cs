using System.Xml.Linq;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine;

namespace Zorvishek.Window.Tests;

public class LayoutTests
{
    [Theory]
    [InlineData("<Panel><Label Txt='a' /></Panel>", "Txt")]
    [InlineData("<Panel><Label StyleName='gren' /></Panel>", "gren")]
    [InlineData("<Panel><Lable /></Panel>", "Lable")]
    [InlineData("<Panel><Label Width='wide' /></Panel>", "wide")]
    [InlineData("<Panel><Label Id='_title' /></Panel>", "_name")] // asked for below
    [InlineData("<Panel><Label Id='_name' /></Panel>", "TextBox")]
    public void AFaultyLayoutIsNamedWithItsFault(string xml, string fault) =>
        ScreenTest.Run(
            new NoComponents(),
            _ =>
            {
                var error = Assert.Throws<LayoutException>(() =>
                    Layout.FromXml("Letter", XDocument.Parse(xml, LoadOptions.SetLineInfo)).Find<TextBox>("_name")
                );
                Assert.Contains("'Letter'", error.Message);
                Assert.Contains(fault, error.Message);
            }
        );

    [Fact]
    public void TextsKeepTheirRoomInAWindowOfAnotherSize() =>
        ScreenTest.Run(
            new NoComponents(),
            screen =>
            {
                var label = new TextLabel { Text = "Если войти не получается, выключите VPN.", Wrap = true };
                label.HorizontalAlignment = HorizontalAlignment.Center;
                screen.Get<Layers>().Add("Text", 1).Widgets.Add(label);
                foreach (var (width, height) in ((int, int)[])[(1280, 800), (1920, 1080), (700, 440), (1100, 500)])
                {
                    screen.Resize(new(width, height));
                    var room = label.Bounds.Width;
                    label.InvalidateMeasure();
                    Assert.Equal(label.Measure(new(1920, 1080)).X, room);
                }
            }
        );

    private sealed class NoComponents : Autofac.Module;
}
