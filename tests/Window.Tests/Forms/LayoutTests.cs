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

    private sealed class NoComponents : Autofac.Module;
}
