using System.Xml.Linq;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;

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

    /// <summary>An upright window has 1080 units across. Whoever needs more must say so, or is cut off there.</summary>
    [Fact]
    public void WideWindowsSayHowWideTheyAre() =>
        Assert.All(
            Directory
                .GetFiles(Assets.At("layouts"), "*.xml")
                .Where(file => !Path.GetFileName(file).StartsWith("TryOut")),
            file =>
            {
                var window = XDocument.Load(file).Root!;
                if ((string?)window.Attribute("Visible") != "False")
                    return; // no window, or one whose class fits it
                var widest = window.Elements().Max(part => (int?)part.Attribute("Width") ?? 0);
                Assert.True(widest <= 1080 || widest <= (int?)window.Attribute("MinWidth"), $"{file}: {widest}");
            }
        );

    [Theory]
    [InlineData(1000, 700)]
    [InlineData(900, 760)]
    [InlineData(700, 1100)]
    public void AGroundReachesAllEdgesOfTheWindow(int width, int height) =>
        ScreenTest.Run(
            new NoComponents(),
            screen =>
            {
                var ground = screen.Get<Layers>().Add("Ground", 1);
                ground.Background = new SolidBrush(Color.Black);
                screen.Resize(new(width, height));

                var file = Path.Combine(AppContext.BaseDirectory, "edges.png");
                screen.Picture(file);
                var picture = Pixels.Decode(File.ReadAllBytes(file));
                Assert.Equal((width, height), (picture.Width, picture.Height));
                Assert.Equal([Color.Black, Color.Black], [picture[0, 0], picture[width - 1, height - 1]]);
            }
        );

    private sealed class NoComponents : Autofac.Module;
}
